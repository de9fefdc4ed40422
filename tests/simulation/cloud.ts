import type { BackOffice } from '../../backoffice/backOffice';
import { connectTerminalCloud } from '../../backoffice/demo/otherTerminals';
import type { Fields, Header, Relayed } from '../../backoffice/terminalCloud';
import {
  answer,
  describe,
  done,
  event,
  failed,
  INSTALLATION,
  OUT_OF_REACH,
  terminalCloud,
} from '../../backoffice/terminalCloud';
import type { Cards, Deal, Order } from './cards';
import type { SimulatedTime } from './time';

type Id = Readonly<{ TransactionID: string }>;

interface Message {
  MessageHeader: Header;
  PaymentRequest?: {
    SaleData: { SaleTransactionID: Id };
    PaymentTransaction: { AmountsReq: { RequestedAmount: number } };
  };
  ReversalRequest?: { OriginalPOITransaction: { POITransactionID: Id }; ReversedAmount?: number };
  TransactionStatusRequest?: { MessageReference: Header };
  AbortRequest?: { MessageReference: Header };
}

const cents = (sum: number): number => Math.round(sum * 100);

const tillOf = ({ SaleID }: Header): number => Number(SaleID.split('-')[1]);

const nameOf = ({ SaleID, ServiceID }: Header): string => `${SaleID}/${ServiceID}`;

function orderOf({ PaymentRequest, ReversalRequest }: Message, cards: Cards): Order | null {
  if (PaymentRequest) {
    const { SaleData, PaymentTransaction } = PaymentRequest;
    const invoiceNo = Number.parseInt(SaleData.SaleTransactionID.TransactionID, 10);
    return { invoiceNo, sum: PaymentTransaction.AmountsReq.RequestedAmount, tip: 0 };
  }
  if (!ReversalRequest) return null;
  const stan = ReversalRequest.OriginalPOITransaction.POITransactionID.TransactionID;
  const { invoiceNo = 0, sum: paid = 0, tip = 0 } = cards.find(stan) ?? {};
  const { ReversedAmount: sum } = ReversalRequest;
  return sum === undefined ? { invoiceNo, sum: -paid, tip, stan } : { invoiceNo, sum: -sum, tip: 0, stan };
}

/** The terminals' maker: it brings what the back office passes on to them, and loses some of it. */
class Cloud {
  private readonly orders = new Map<string, { deal: Deal; asked: number }>();

  constructor(
    private readonly cards: Cards,
    private readonly time: SimulatedTime,
  ) {}

  /** Whatever becomes of the till that has asked. */
  private wait = (milliseconds: number): Promise<void> =>
    new Promise((resolve) => void this.time.later(resolve, milliseconds));

  async relay(message: Message): Promise<Relayed> {
    const { cards } = this;
    if (cards.fails(0.05)) return { status: 200, body: event(OUT_OF_REACH) };
    const body = await this.ask(message);
    if (cards.fails(0.1)) return { status: 500, body: { message: 'No answer' } };
    if (cards.fails(0.05)) return { status: 200, body: event('Did not receive a response from the POI.') };
    return { status: 200, body };
  }

  private async ask(message: Message): Promise<unknown> {
    const { MessageHeader: header, TransactionStatusRequest, AbortRequest } = message;
    const order = orderOf(message, this.cards);
    const name = `${header.MessageCategory}Response`;
    if (order) return answer(header, name, await this.move(header, order));
    if (TransactionStatusRequest) return answer(header, name, this.statusOf(TransactionStatusRequest.MessageReference));
    if (!AbortRequest) return answer(header, name, { Response: failed('NotAllowed') });
    const { deal } = this.orders.get(nameOf(AbortRequest.MessageReference)) ?? {};
    if (deal?.state !== 'open' || this.cards.fails(0.3)) return event('Too late');
    this.cards.end(deal, 'refused');
    return 'ok';
  }

  private async move(header: Header, order: Order): Promise<Fields> {
    const { cards, orders } = this;
    const deal = cards.plan(tillOf(header), order);
    if (cards.take(deal)) return { Response: failed('Busy') };
    orders.set(nameOf(header), { deal, asked: order.sum });
    do await this.wait(200);
    while (deal.state === 'open');
    return this.told(header);
  }

  private told(header: Header): Fields {
    const order = this.orders.get(nameOf(header));
    if (order?.deal.state !== 'moved') return { Response: failed('Refusal', 'NOT_ENOUGH_BALANCE') };
    const { id, sum, tip, stan } = order.deal;
    const names = { saleTransactionId: '', serviceId: header.ServiceID, id, reverses: stan };
    return describe({ ...names, amount: cents(sum), tip: cents(tip) }, cents(order.asked));
  }

  private statusOf(reference: Header): Fields {
    const order = this.orders.get(nameOf(reference));
    if (!order) return { Response: failed(this.cards.current(tillOf(reference)) ? 'Busy' : 'NotFound') };
    if (order.deal.state === 'open') return { Response: failed('InProgress') };
    if (this.cards.fails(0.1)) return { Response: failed('Busy') };
    const name = `${reference.MessageCategory}Response`;
    return {
      Response: done,
      RepeatedMessageResponse: { RepeatedResponseMessageBody: { [name]: this.told(reference) } },
    };
  }
}

/** What the back office passes on to card terminals reaches the guests of the evening. */
export function connectCloud(office: BackOffice, cards: Cards, time: SimulatedTime): void {
  connectTerminalCloud(office);
  const cloud = new Cloud(cards, time);
  terminalCloud(office.tables).relay = async (url, _method, payload) =>
    url.endsWith('/auth/certificate')
      ? { status: 200, body: { sdkData: 'of the evening', installationId: INSTALLATION } }
      : cloud.relay(JSON.parse(payload).SaleToPOIRequest);
}
