import type { TcpConnect } from '@/core/platform/tcpClient';
import type { TerminalDocument } from '@/features/terminals/ecr/document';
import type { Cards, Deal, Order } from './cards';
import { tillAtWork } from './kitchen';
import { Connection } from './printers';
import type { SimulatedTime } from './time';

let readDocument: (text: string) => TerminalDocument;

/** The till's driver fetches this code when it is first needed; the simulated time wouldn't wait for that. */
export async function fetchDocuments(): Promise<void> {
  ({ readDocument } = await import('@/features/terminals/ecr/document'));
}

export const ECR_PORT = 4445;

type Fields = Record<string, string | number>;

const DECLINED = { ReturnCode: 100, Reason: 'Declined' };
const MISSING = { ReturnCode: 32781 };
const REFUSED = { ReturnCode: 32779 };
const cents = (sum: number): number => Math.round(Math.abs(sum) * 100);

/** Money goes back in one sum with its tip. */
const describe = ({ id, invoiceNo, sum, tip, stan }: Deal): Fields => ({
  ReturnCode: 0,
  TransactionID: invoiceNo,
  Stan: id,
  ...(stan === undefined
    ? { Amount: cents(sum) - cents(tip), AdditionalAmount: cents(tip) }
    : { Amount: cents(sum), StanRev: stan }),
});

/** Terminals beside the tills that take documents; each only knows what it has done itself. */
export class Ecr {
  constructor(
    private readonly cards: Cards,
    private readonly time: SimulatedTime,
  ) {}

  readonly connect: TcpConnect = ({ port }) => {
    const { cards, time } = this;
    const till = tillAtWork();
    const connection = new Connection(time, (bytes) => {
      const request = new TextDecoder().decode(bytes);
      const say = time.here((name: string, fields: Fields) => {
        if (cards.fails(0.15)) return connection.tell('close', 20);
        const elements = Object.entries(fields).map(([element, value]) => `<${element}>${value}</${element}>`);
        const document = `<PosXML><${name}Response>${elements.join('')}</${name}Response></PosXML>`;
        connection.tell('data', 20, new TextEncoder().encode(`HTTP/1.0 200 OK\r\n\r\n${document}`));
      });
      if (cards.fails(0.05)) return connection.tell('close', 20);
      const name = /<(\w+)Request>/.exec(request)?.[1] ?? '';
      void this.answer(till, name, request).then((fields) => time.later(() => say(name, fields), 5));
    });
    // Nobody needs to hear how far it is.
    const isReached = port === ECR_PORT && !cards.fails(0.05);
    connection.tell(isReached ? 'connect' : 'error', 5);
    return connection;
  };

  private async answer(till: number, name: string, request: string): Promise<Fields> {
    const { cards } = this;
    const document = readDocument(request.slice(request.indexOf('<')));
    const invoiceNo = document.number('TransactionID') ?? 0;
    const paid = cards.find(document.text('TransactionSTAN'));
    if (name === 'Transaction')
      return this.move(till, { invoiceNo, sum: (document.number('Amount') ?? 0) / 100, tip: 0 });
    if (name === 'ReverseTransaction') {
      if (paid?.till !== till) return MISSING;
      return this.move(till, { invoiceNo: paid.invoiceNo, sum: -paid.sum, tip: paid.tip, stan: paid.id });
    }
    if (name === 'GetLastTransactionData') {
      const last = cards.lastMoved(till, invoiceNo);
      return last ? describe(last) : MISSING;
    }
    if (name !== 'CancelAllOperations') return { ReturnCode: 0 };
    const current = cards.current(till);
    if (!current || cards.fails(0.3)) return REFUSED;
    cards.end(current, 'refused');
    return { ReturnCode: 0 };
  }

  private async move(till: number, order: Order): Promise<Fields> {
    const { cards, time } = this;
    const deal = cards.plan(till, order);
    if (cards.take(deal)) return REFUSED;
    do await new Promise<void>((resolve) => void time.later(resolve, 200));
    while (deal.state === 'open');
    return deal.state === 'moved' ? describe(deal) : DECLINED;
  }
}
