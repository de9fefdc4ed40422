import { JSONToBase64 } from '@/core/utils/encoding';
import type { CardGuest, Course } from './cardGuest';
import { createCardGuest } from './cardGuest';
import type { Tables } from './tables';

/** Money that a terminal in the cloud has moved; below 0 what went back. Sums are in cents. */
export interface CloudTransaction {
  /** Given by the till. */
  saleTransactionId: string;
  serviceId: string;
  /** Given by the terminal. */
  id: string;
  /** Given by the terminal as well: number and time together name a payment. */
  at?: string;
  amount: number;
  tip: number;
  /** The payment that it gives back. */
  reverses?: string;
}

/** By this name the maker knows a device that takes cards itself. */
export const INSTALLATION = 'handheld-1';

export interface Relayed {
  status: number;
  body: unknown;
}

export type Fields = Record<string, unknown>;

export interface Header {
  MessageCategory: string;
  SaleID: string;
  ServiceID: string;
  POIID: string;
}

type Response = Readonly<{ Result: string; ErrorCondition?: string; AdditionalResponse?: string }>;

export const done: Response = { Result: 'Success' };
export const failed = (ErrorCondition: string, message = ''): Response => ({
  Result: 'Failure',
  ErrorCondition,
  AdditionalResponse: `message=${encodeURIComponent(message)}`,
});

export const OUT_OF_REACH =
  'Failed to send message to POI. There may be a network issue or it may not have the websocket connected';

/** How a device that takes cards itself is. Some of it comes packed. */
const diagnosis: Fields = {
  Response: {
    Result: 'Success',
    AdditionalResponse: JSONToBase64({
      attestationStatus: { status: 'Expired' },
      sdkExpiry: '2027-06-30',
      unconfirmedBatchCount: 2,
      storeAndForwardStatus: { forwardAttemptStatus: 'OK' },
    }),
  },
  HostStatus: [{ IsReachableFlag: true }],
  POIStatus: { GlobalStatus: 'OK' },
};

const inUnits = (cents: number): number => cents / 100;
const inCents = (sum: unknown): number => Math.round(Number(sum) * 100);

const receiptLine = (name: string, value = ''): Fields => ({
  Text: `key=${encodeURIComponent(name)}&name=${encodeURIComponent(name)}${value && `&value=${encodeURIComponent(value)}`}`,
  CharacterStyle: 'Normal',
  EndOfLineFlag: true,
});

const papers = ({ id, amount }: CloudTransaction): Fields[] =>
  ['CashierReceipt', 'CustomerReceipt'].map((DocumentQualifier) => ({
    DocumentQualifier,
    OutputContent: {
      OutputFormat: 'Text',
      OutputText: [
        receiptLine(DocumentQualifier === 'CashierReceipt' ? 'MERCHANT' : 'CUSTOMER'),
        receiptLine('Total', `EUR ${inUnits(amount).toFixed(2)}`),
        receiptLine('Ref', id),
      ],
    },
  }));

/** The card terminals of a company, as their maker's cloud brings messages to them. They approve what they are asked. */
export class TerminalCloud {
  readonly transactions: CloudTransaction[] = [];
  /** What was asked, by the categories of the messages. */
  readonly asked: string[] = [];
  readonly printed: string[] = [];
  /** For the payments to come, one after the other. */
  readonly courses: Course[] = [];
  /** For the identity cards that it is to read; it reads none where nothing stands here. */
  readonly readings: Course[] = [];
  /** What the next questions about a payment hear instead of the truth, such as "InProgress". */
  readonly evasions: string[] = [];
  /** Decides where no course was laid down. */
  courseOf: (cents: number) => Course = () => ({});
  isOffline = false;
  /** Whether the back office wraps the next answer. */
  isWrapped = false;
  /** Models and serial numbers of the terminals. */
  readonly connected = ['S1F2-000158213605', 'V400m-347069334'];

  private readonly guest: CardGuest = createCardGuest();
  /** The answers to payments and reversals, by what the till called them; null while one is under way. */
  private readonly answers = new Map<string, Fields | null>();

  /** What the back office passes on, with the merchant's key. */
  async relay(url: string, method: string, payload: string): Promise<Relayed> {
    const { pathname } = new URL(url);
    if (pathname.endsWith('/auth/certificate')) return { status: 200, body: this.session(JSON.parse(payload)) };
    if (method === 'GET') return { status: 200, body: this.describe(pathname) };
    const { SaleToPOIRequest: request } = JSON.parse(payload) as { SaleToPOIRequest: Fields };
    const header = request.MessageHeader as Header;
    this.asked.push(header.MessageCategory);
    if (this.isOffline)
      return {
        status: 200,
        body: event(OUT_OF_REACH),
      };
    const [name = ''] = Object.keys(request).filter((key) => key !== 'MessageHeader');
    return this.handle(header, request[name] as Fields);
  }

  /** For devices that take cards themselves. */
  private session({ setupToken, store }: Fields): unknown {
    return setupToken && store ? { sdkData: `for ${store}`, installationId: INSTALLATION } : {};
  }

  private describe(path: string): unknown {
    if (path.endsWith('/connectedDevices')) return { uniqueDeviceIds: this.connected };
    return { status: this.isOffline ? 'OFFLINE' : 'ONLINE' };
  }

  private handle(header: Header, body: Fields): Promise<Relayed> | Relayed {
    const say = (name: string, fields: Fields): Relayed => ({ status: 200, body: answer(header, name, fields) });
    switch (header.MessageCategory) {
      case 'Payment':
        return this.pay(header, body);
      case 'Reversal':
        return this.reverse(header, body);
      case 'TransactionStatus':
        return say('TransactionStatusResponse', this.statusOf(body.MessageReference as Header));
      case 'Abort':
        return { status: 200, body: this.guest.cancel() ? 'ok' : event('Too late') };
      case 'Print':
        this.printed.push(textOf(body));
        return say('PrintResponse', { Response: done });
      case 'Diagnosis':
        return say('DiagnosisResponse', diagnosis);
      case 'EnableService':
        return say('EnableServiceResponse', { Response: done });
      case 'CardAcquisition': {
        const course = this.readings.shift();
        const response = async () => ((await this.guest.pay(course ?? {})) ? done : failed('Aborted', 'CANCELLED'));
        if (course) return response().then((Response) => say('CardAcquisitionResponse', { Response }));
        return say('CardAcquisitionResponse', { Response: failed('NotAllowed') });
      }
      default:
        return say(`${header.MessageCategory}Response`, { Response: failed('NotAllowed') });
    }
  }

  /** Lets the guest pay, and keeps the answer for whoever asks again. */
  private async move(
    header: Header,
    name: string,
    cents: number,
    moved: (course: Course) => CloudTransaction,
  ): Promise<Relayed> {
    const say = (fields: Fields): Relayed => {
      this.answers.set(header.ServiceID, { [name]: fields });
      return { status: 200, body: answer(header, name, fields) };
    };
    if (this.guest.isThere) return { status: 200, body: answer(header, name, { Response: failed('Busy') }) };
    const course = this.courses.shift() ?? this.courseOf(cents);
    if (course.requestLost) return { status: 500, body: { status: 500, message: 'No answer' } };
    this.answers.set(header.ServiceID, null);
    if (!(await this.guest.pay(course))) return say({ Response: failed('Aborted', 'CANCELLED') });
    if (course.declines) return say({ Response: failed('Refusal', 'NOT_ENOUGH_BALANCE') });
    const transaction = moved(course);
    this.transactions.push(transaction);
    const told = say({ ...describe(transaction, cents), PaymentReceipt: papers(transaction) });
    return course.answerLost ? { status: 500, body: { status: 500, message: 'No answer' } } : told;
  }

  private nextId = (): string => `T${100 + this.transactions.length}.8515`;

  private pay(header: Header, body: Fields): Promise<Relayed> {
    const { SaleTransactionID } = body.SaleData as { SaleTransactionID: { TransactionID: string } };
    const { AmountsReq } = body.PaymentTransaction as { AmountsReq: { RequestedAmount: number; TipAmount?: number } };
    const cents = inCents(AmountsReq.RequestedAmount);
    const chosen = inCents(AmountsReq.TipAmount ?? 0);
    return this.move(header, 'PaymentResponse', cents, ({ holds = cents, tip = chosen }) => ({
      saleTransactionId: SaleTransactionID.TransactionID,
      serviceId: header.ServiceID,
      id: this.nextId(),
      at: new Date().toISOString(),
      amount: Math.min(cents, holds) + tip,
      tip,
    }));
  }

  private reverse(header: Header, body: Fields): Promise<Relayed> | Relayed {
    const { POITransactionID } = body.OriginalPOITransaction as {
      POITransactionID: { TransactionID: string; TimeStamp: string };
    };
    const reverses = POITransactionID.TransactionID;
    const paid = this.transactions.find(({ id, at }) => id === reverses && at === POITransactionID.TimeStamp);
    if (!paid || this.transactions.some((each) => each.reverses === reverses)) {
      const fields = { Response: failed('NotFound', 'There is no such payment') };
      return { status: 200, body: answer(header, 'ReversalResponse', fields) };
    }
    const cents = body.ReversedAmount === undefined ? paid.amount : inCents(body.ReversedAmount);
    return this.move(header, 'ReversalResponse', cents, () => ({
      saleTransactionId: reverses,
      serviceId: header.ServiceID,
      id: this.nextId(),
      amount: -cents,
      tip: 0,
      reverses,
    }));
  }

  private statusOf({ ServiceID }: Header): Fields {
    const evasion = this.evasions.shift();
    if (evasion) return { Response: failed(evasion) };
    const found = this.answers.get(ServiceID);
    if (found === undefined) return { Response: failed(this.guest.isThere ? 'Busy' : 'NotFound') };
    if (found === null) return { Response: failed('InProgress') };
    return {
      Response: done,
      RepeatedMessageResponse: { MessageHeader: { ServiceID }, RepeatedResponseMessageBody: found },
    };
  }
}

export const answer = (
  { SaleID, ServiceID, POIID, MessageCategory }: Header,
  name: string,
  fields: Fields,
): unknown => ({
  SaleToPOIResponse: { MessageHeader: { MessageCategory, SaleID, ServiceID, POIID }, [name]: fields },
});

export const event = (message: string): unknown => ({
  SaleToPOIRequest: {
    EventNotification: { EventToNotify: 'Reject', EventDetails: `message=${message.replaceAll(' ', '+')}` },
  },
});

export function describe(
  { id, at = new Date().toISOString(), amount, tip, reverses }: CloudTransaction,
  asked: number,
): Fields {
  const POIData = { POITransactionID: { TransactionID: id, TimeStamp: at } };
  if (reverses) return { Response: done, POIData };
  return {
    Response: { Result: amount - tip < asked ? 'Partial' : 'Success' },
    POIData,
    PaymentResult: {
      AmountsResp: { AuthorizedAmount: inUnits(amount), ...(tip ? { TipAmount: inUnits(tip) } : {}) },
      PaymentAcquirerData: { ApprovalCode: id.slice(1, 4) },
      PaymentInstrumentData: { CardData: { MaskedPan: '411111 **** 1111', PaymentBrand: 'visa' } },
    },
  };
}

function textOf(body: Fields): string {
  const { OutputContent } = body.PrintOutput as {
    OutputContent: { OutputText: { Text: string; EndOfLineFlag?: boolean }[] };
  };
  return OutputContent.OutputText.map(({ Text, EndOfLineFlag }) => Text + (EndOfLineFlag ? '\n' : ' ')).join('');
}

const clouds = new WeakMap<Tables, TerminalCloud>();

/** The terminals that a back office reaches. */
export function terminalCloud(tables: Tables): TerminalCloud {
  const known = clouds.get(tables) ?? new TerminalCloud();
  clouds.set(tables, known);
  return known;
}
