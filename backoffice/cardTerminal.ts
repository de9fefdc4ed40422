import type { Socket } from 'node:net';
import { createServer } from 'node:net';
import { XMLBuilder, XMLParser } from 'fast-xml-parser';
import type { Course } from './cardGuest';
import { createCardGuest } from './cardGuest';
import { listen } from './listen';

/** Money that the terminal has moved; below 0 what went back. Sums are in cents. */
export interface Transaction {
  transactionId: number;
  stan: number;
  /** The trace number of the payment that it gives back. */
  stanRev: number;
  amount: number;
  tip: number;
  /** The last four digits of the guest's card, where it matters whose it is. */
  card?: string;
}

export interface CardTerminal {
  readonly port: number;
  readonly transactions: Transaction[];
  /** What it was asked, by the names of the documents. */
  readonly asked: string[];
  /** What its own printer has printed. */
  readonly printed: string[];
  /** For the payments to come, one after the other. */
  readonly courses: Course[];
  /** For the cards that it is to read without a payment. */
  readonly readings: Course[];
  stop: () => Promise<void>;
}

type Fields = Record<string, unknown>;

const parser = new XMLParser({ parseTagValue: false, trimValues: false });
const builder = new XMLBuilder({ ignoreAttributes: false });

const DECLINED = 100;
const BUSY = 32779;
const CANCELLED = 32789;
const MISSING = 32781;

const receipt = (copy: string, { transactionId, stan, amount, card = '1111' }: Transaction): string =>
  [
    `  *** ${copy} ***`,
    `INVOICE ${transactionId}`,
    `STAN ${stan}`,
    `EUR ${(amount / 100).toFixed(2)}`,
    `CARD ****${card}`,
  ].join('\n');

interface Options {
  port?: number;
  /** Where it tells how far it is; it tells nobody without one. */
  logPort?: number;
  onPrinted?: (paper: string) => void;
  /** Its answers come in pieces of so many bytes. */
  pieces?: number;
  /** Decides where no course was laid down. */
  courseOf?: (cents: number) => Course;
  /** It tells nothing of a payment that is over. */
  isForgetful?: boolean;
}

/** A card terminal on the network that takes documents, and approves what it is asked for. */
export async function startCardTerminal(options: Options = {}): Promise<CardTerminal> {
  const { port = 0, logPort, pieces, courseOf = () => ({}), onPrinted = () => {}, isForgetful } = options;
  const transactions: Transaction[] = [];
  const asked: string[] = [];
  const printed: string[] = [];
  const courses: Course[] = [];
  const readings: Course[] = [];
  const sockets = new Set<Socket>();

  function say(socket: Socket, name: string, fields: Fields): void {
    const document = builder.build({
      '?xml': { '@_version': '1.0', '@_encoding': 'UTF-8' },
      PosXML: { '@_version': '7.2.0', [`${name}Response`]: fields },
    });
    const length = Buffer.byteLength(document);
    const answer = Buffer.from(`HTTP/1.0 200 OK\r\nContent-Length: ${length}\r\n\r\n${document}`);
    for (let at = 0; at < answer.length; at += pieces ?? answer.length) {
      socket.write(answer.subarray(at, at + (pieces ?? answer.length)));
    }
  }

  const listeners = new Set<Socket>();
  const tell = (code: number, text = ''): void => {
    for (const socket of listeners) socket.write(`S#${code} ${text}\r\n`);
  };

  const describe = (transaction: Transaction): Fields => {
    const { transactionId, stan, stanRev, amount, tip, card = '1111' } = transaction;
    return {
      ReturnCode: 0,
      TransactionID: transactionId,
      CurrencyName: 'EUR',
      Stan: stan,
      ...(stanRev ? { StanRev: stanRev } : {}),
      Amount: Math.abs(amount),
      AdditionalAmount: tip,
      CardName: 'VISA',
      Pan: `411111111111${card}`,
      CardAction: 3,
      MerchReceipt: receipt('MERCHANT', transaction),
      CustReceipt: receipt('CUSTOMER', transaction),
    };
  };

  const nextStan = (): number => 100 + transactions.length;

  const guest = createCardGuest(() => tell(600));

  async function move(socket: Socket, name: string, transaction: Transaction): Promise<void> {
    if (guest.isThere) return say(socket, name, { ReturnCode: BUSY });
    const course: Course = courses.shift() ?? courseOf(Math.abs(transaction.amount));
    if (course.requestLost) return void socket.resetAndDestroy();
    if (!(await guest.pay(course))) return say(socket, name, { ReturnCode: CANCELLED, Reason: '' });
    if (course.declines) {
      const MerchReceipt = receipt('DECLINED', transaction);
      return say(socket, name, { ReturnCode: DECLINED, Reason: 'Declined by the bank', MerchReceipt });
    }
    const amount = Math.min(transaction.amount, course.holds ?? transaction.amount);
    const moved = { ...transaction, amount, tip: course.tip ?? transaction.tip, stan: nextStan() };
    transactions.push(moved);
    tell(501);
    if (course.answerLost) socket.resetAndDestroy();
    else say(socket, name, describe(moved));
  }

  const handlers: Record<string, (socket: Socket, fields: Fields) => unknown> = {
    Transaction: (socket, { Amount, TransactionID }) =>
      move(socket, 'Transaction', {
        transactionId: Number(TransactionID),
        amount: Number(Amount),
        tip: 0,
        stan: 0,
        stanRev: 0,
      }),
    ReverseTransaction(socket, { TransactionSTAN }) {
      const stanRev = Number(TransactionSTAN);
      const original = transactions.find(({ stan }) => stan === stanRev);
      const isOpen = original && !transactions.some((each) => each.stanRev === stanRev);
      if (!isOpen) return say(socket, 'ReverseTransaction', { ReturnCode: MISSING });
      const back = { ...original, amount: -(original.amount + original.tip), tip: 0, stanRev };
      return move(socket, 'ReverseTransaction', back);
    },
    GetLastTransactionData(socket, { TransactionID, TransactionSTAN }) {
      const isWanted = ({ transactionId, stan }: Transaction) =>
        TransactionID ? transactionId === Number(TransactionID) : !TransactionSTAN || stan === Number(TransactionSTAN);
      const last = transactions.findLast(isWanted);
      say(socket, 'GetLastTransactionData', last && !isForgetful ? describe(last) : { ReturnCode: MISSING });
    },
    CancelAllOperations(socket) {
      say(socket, 'CancelAllOperations', { ReturnCode: guest.cancel() ? 0 : BUSY });
    },
    async ReadCard(socket) {
      const isRead = await guest.pay(readings.shift() ?? {});
      say(socket, 'ReadCard', { ReturnCode: isRead ? 0 : CANCELLED });
    },
    TransactionSend: (socket) =>
      say(socket, 'TransactionSend', { ReturnCode: 0, ReceiptData: `SENT ${transactions.length}` }),
    TransactionSendStatus: (socket) => say(socket, 'TransactionSendStatus', { ReturnCode: 0, ReceiptData: 'ALL SENT' }),
    Ping: (socket) => say(socket, 'Ping', { ReturnCode: 0 }),
    GetParameters: (socket) =>
      say(socket, 'GetParameters', {
        ReturnCode: 0,
        SerialNo: 'T100',
        TermAppVer: '1.4',
        TerminalID: '77',
        TermXMLVer: '7.2.0',
        HostType: 'DEMO',
      }),
    SetParameters: (socket) => say(socket, 'SetParameters', { ReturnCode: 0 }),
    SetDiscountFile: (socket) => say(socket, 'SetDiscountFile', { ReturnCode: 0 }),
    SetECRPAN: (socket) => say(socket, 'SetECRPAN', { ReturnCode: 0 }),
    PrintLine(socket, { AddLines: _, ...lines }) {
      const paper = Object.values(lines).join('\n');
      printed.push(paper);
      onPrinted(paper);
      say(socket, 'PrintLine', { ReturnCode: 0 });
    },
  };

  function answer(socket: Socket, document: string): void {
    const { PosXML = {} } = parser.parse(document) as { PosXML?: Fields };
    const [request = ''] = Object.keys(PosXML);
    const name = request.replace(/Request$/, '');
    asked.push(name);
    const handle = Object.hasOwn(handlers, name) ? handlers[name] : undefined;
    const fields = PosXML[request];
    if (handle) void handle(socket, (typeof fields === 'object' ? fields : {}) as Fields);
    else say(socket, name, { ReturnCode: 32769 });
  }

  const server = createServer((socket) => {
    sockets.add(socket);
    let received = Buffer.alloc(0);
    socket.on('error', () => {});
    socket.on('close', () => sockets.delete(socket));
    socket.on('data', (bytes) => {
      received = Buffer.concat([received, Buffer.from(bytes)]);
      for (;;) {
        const header = received.indexOf('\n\n');
        const length = Number(/Content-Length: (\d+)/.exec(received.subarray(0, header).toString())?.[1]);
        if (header < 0 || received.length < header + 2 + length) return;
        const document = received.subarray(header + 2, header + 2 + length).toString();
        received = received.subarray(header + 2 + length);
        answer(socket, document);
      }
    });
  });
  const log = createServer((socket) => {
    listeners.add(socket);
    socket.on('error', () => {});
    socket.on('close', () => listeners.delete(socket));
  });
  if (logPort !== undefined) await listen(log, logPort);
  return {
    port: await listen(server, port),
    transactions,
    asked,
    printed,
    courses,
    readings,
    stop: () =>
      new Promise((resolve) => {
        log.close();
        server.close(() => resolve());
        for (const socket of [...sockets, ...listeners]) socket.destroy();
      }),
  };
}
