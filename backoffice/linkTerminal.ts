/*
 * Plays a card terminal that a till talks to over HTTPS. A payment is answered at once with its
 * `uti` and then runs on in the background, writing its progress into `statuses`, where the till's
 * later questions find it. Each request is noted, checked for pairing and handed to the handler
 * named by its method and path. Queued courses decide which payments or reversals are declined or
 * lose their request or answer.
 */
import { once } from 'node:events';
import type { IncomingMessage } from 'node:http';
import https from 'node:https';
import type { Course } from './cardGuest';
import { createCardGuest } from './cardGuest';
import { ownCertificate } from './ownCertificate';

const BASE = '/locallink/1.0.0/';

export const LINK_PORT = 8080;
export const PAIRING_CODE = '2468';
/** What a till knows that was paired before. */
export const PAIRED_TILL = { serialNumber: '1234567', authToken: 'of the paired till' };

/** A payment on the terminal, in cents. */
export interface LinkPayment {
  uti: string;
  amount: number;
  voided: boolean;
}

export interface LinkTerminal {
  readonly payments: LinkPayment[];
  /** What it was asked: "POST transaction". */
  readonly asked: string[];
  readonly printed: string[];
  /** For the payments to come, one after the other. */
  readonly courses: Course[];
  /** How many of the next questions about a payment get no answer. */
  losesPolls: number;
  /** Of a payment that is over it tells nothing more, until that goes back. */
  isForgetful: boolean;
  stop: () => Promise<void>;
}

interface Options {
  /** Of this machine: the port is always the same. */
  ip?: string;
  courseOf?: (cents: number) => Course;
  onPrinted?: (paper: string) => void;
}

type Status = Record<string, unknown>;
/**
 * Null stands for no answer at all: the server then breaks the connection.
 */
type Answer = { status: number; body?: unknown } | null;

/**
 * Requests without a body give an empty record, so handlers can take fields from it without a
 * check.
 */
async function bodyOf(request: IncomingMessage): Promise<Record<string, unknown>> {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  return parts.length > 0 ? JSON.parse(Buffer.concat(parts).toString()) : {};
}

/**
 * The last three cells of a row are layout, which `POST print` cuts off: the total of 1250 cents
 * is then read as "Total EUR 12.50". An empty row stays an empty line.
 */
const receipt = (copy: string, { uti, amount }: LinkPayment): string[][] => [
  [copy, '9', 'C', 'B'],
  [],
  ['Total', `EUR ${(amount / 100).toFixed(2)}`, '0', 'S', 'B'],
  [`UTI ${uti}`, '1', 'L', ''],
];

/** A card terminal on the shop's network that is spoken to over HTTPS, with a certificate of its own. */
export async function startLinkTerminal(options: Options = {}): Promise<LinkTerminal> {
  const { ip = '127.0.0.1', courseOf = () => ({}), onPrinted = () => {} } = options;
  const statuses = new Map<string, Status>();
  /** The payment under way. */
  let current = '';
  // The callback knows no payment, so it writes to whichever one `current` names; `pay` therefore
  // sets that before it calls the guest.
  const guest = createCardGuest(() => statuses.set(current, { uti: current, statusDescription: 'Reading the card' }));
  const terminal = {
    payments: [] as LinkPayment[],
    asked: [] as string[],
    printed: [] as string[],
    courses: [] as Course[],
    losesPolls: 0,
    isForgetful: false,
  };

  async function pay(uti: string, cents: number, course: Course): Promise<void> {
    current = uti;
    // A status without an `id` is a payment still under way. This entry is made before the first
    // await, so it exists by the time `begin` answers.
    statuses.set(uti, { uti, statusDescription: 'null' });
    const isPaid = await guest.pay(course);
    // The `id` marks the payment as over, whether paid, cancelled or declined; `GET transaction`
    // goes by it when the terminal is forgetful.
    const end = { id: statuses.size, uti, primaryAccountNumber: '411111******1111' };
    if (!isPaid) return void statuses.set(uti, { ...end, transCancelled: true });
    if (course.declines) return void statuses.set(uti, { ...end, transApproved: false, transactionResponse: '51' });
    // A course can hold less than was asked: with 1000 cents asked and `holds` at 600, 600 are
    // charged. Without `holds` it is the full sum.
    const payment = { uti, amount: Math.min(cents, course.holds ?? cents), voided: false };
    terminal.payments.push(payment);
    statuses.set(uti, {
      ...end,
      transApproved: true,
      transactionResponse: '00',
      totalAmount: payment.amount,
      authCode: `${500 + terminal.payments.length}`,
      merchantReceipt: receipt('MERCHANT', payment),
      cardholderReceipt: receipt('CUSTOMER', payment),
    });
  }

  // A payment goes back once; a second try gets 400 and uses up no course. A lost request leaves
  // the payment as it was, while a lost answer comes after it has been voided.
  function giveBack(uti: string): Answer {
    const payment = terminal.payments.find((each) => each.uti === uti);
    if (!payment || payment.voided) return { status: 400, body: { message: 'No such payment' } };
    const course: Course = terminal.courses.shift() ?? {};
    if (course.requestLost) return null;
    payment.voided = true;
    // The old status stays and gains `voided`, which makes a forgetful terminal tell of this
    // payment again.
    statuses.set(uti, { ...statuses.get(uti), voided: true });
    return course.answerLost ? null : { status: 200, body: { uti } };
  }

  function begin({ transType, uti, amountTrans }: Record<string, unknown>): Answer {
    if (transType === 'REVERSAL') return giveBack(String(uti));
    const cents = Number(amountTrans);
    // Queued courses go first, and `courseOf` is asked only when none is left. Reversals draw from
    // the same queue but never ask `courseOf`.
    const course: Course = terminal.courses.shift() ?? courseOf(cents);
    if (course.requestLost) return null;
    // Numbers stay unique because no status is ever removed and `pay` adds its own synchronously:
    // with two known, the next is UTI-3.
    const own = `UTI-${statuses.size + 1}`;
    // Not awaited, since the till must get the `uti` while the card is still being read. If the
    // answer is lost, the payment goes on all the same.
    void pay(own, cents, course);
    return course.answerLost ? null : { status: 200, body: { uti: own } };
  }

  function print(paper: string): Answer {
    terminal.printed.push(paper);
    onPrinted(paper);
    return { status: 200, body: {} };
  }

  const handlers: Record<string, (query: URLSearchParams, body: Record<string, unknown>) => Answer> = {
    'GET pair': (query) =>
      query.get('pairingCode') === PAIRING_CODE
        ? { status: 200, body: { authToken: PAIRED_TILL.authToken } }
        : { status: 400 },
    'GET transaction'(query) {
      // Counts down whichever payment is asked about, even an unknown one.
      if (terminal.losesPolls > 0) {
        terminal.losesPolls -= 1;
        return null;
      }
      const status = statuses.get(query.get('uti') ?? '');
      const isForgotten = terminal.isForgetful && status?.id !== undefined && !status.voided;
      return status && !isForgotten ? { status: 200, body: status } : { status: 404 };
    },
    'POST transaction': (_query, body) => begin(body),
    'DELETE transaction': () => (guest.cancel() ? { status: 200, body: {} } : { status: 400 }),
    'POST print': (_query, { data }) => print((data as string[][]).map((row) => row.slice(0, -3).join(' ')).join('\n')),
    'POST report': () => print(`Z REPORT ${terminal.payments.length}`),
  };

  const server = https.createServer(ownCertificate, async (request, response) => {
    const { pathname, searchParams } = new URL(request.url ?? '', 'https://terminal');
    const what = `${request.method} ${pathname.replace(BASE, '')}`;
    const body = await bodyOf(request);
    terminal.asked.push(what);
    // Pairing is the one request that needs no token, as it hands the token out; the serial number
    // in `tid` is required even there.
    const isPaired = what === 'GET pair' || request.headers.authorization === `Bearer ${PAIRED_TILL.authToken}`;
    const isOwn = isPaired && searchParams.get('tid') === PAIRED_TILL.serialNumber;
    // An unknown method or path ends as null, so the connection breaks instead of giving a 404.
    const answer = isOwn ? (handlers[what]?.(searchParams, body) ?? null) : { status: 401 };
    if (!answer) return void request.socket.destroy();
    response.writeHead(answer.status, { 'Content-Type': 'application/json' }).end(JSON.stringify(answer.body ?? {}));
  });
  // `once` rejects if the server reports an error first, such as a port already in use, so a
  // failed start reaches the caller.
  await once(server.listen(LINK_PORT, ip), 'listening');
  // Handlers read this same object, so `losesPolls` or `isForgetful` set from outside take effect
  // at once; a copy would lose that link.
  return Object.assign(terminal, {
    async stop() {
      // Closing comes first so that no new connection gets in; cutting the open ones then lets the
      // close finish without waiting for idle tills.
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
  });
}
