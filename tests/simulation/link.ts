import type { LocalFetch } from '@/core/platform/localFetch';
import type { RelayRequest, RelayResult } from '../../desktop/bridge/records';
import type { Cards, Deal } from './cards';
import type { SimulatedTime } from './time';

interface Ordered {
  transType: 'SALE' | 'REVERSAL';
  amountTrans: number;
  uti: string;
}

interface Answer {
  status: number;
  body?: object;
}

const BEFORE = 'connect ECONNREFUSED';
const AFTER = 'read ECONNRESET';

/** What a terminal says of one of its payments. It takes no tips. */
function statusOf({ id, sum, state }: Deal, wentBack: boolean): object {
  if (state === 'open') return { uti: id, statusDescription: 'Reading the card' };
  const hasPaid = state === 'moved';
  return {
    id,
    uti: id,
    authCode: id,
    transApproved: hasPaid,
    transactionResponse: hasPaid ? '00' : '51',
    totalAmount: Math.round(sum * 100),
    voided: wentBack,
  };
}

/** Terminals beside the tills that are spoken to over HTTPS; each is known by the number of its till. */
class Link {
  constructor(
    private readonly cards: Cards,
    private readonly time: SimulatedTime,
  ) {}

  readonly fetch: LocalFetch = (request) =>
    new Promise((resolve) => {
      const { cards, time } = this;
      const answer = (result: RelayResult, milliseconds = 20) =>
        void time.setTimeout(() => resolve(result), milliseconds);
      const fail = (error: string) => answer({ success: false, status: 0, error }, cards.fails(0.5) ? 10_000 : 100);
      if (cards.fails(0.05)) return fail(BEFORE);
      const { status, body } = this.handle(request);
      if (cards.fails(0.15)) return fail(AFTER);
      answer({ success: true, status, data: JSON.stringify(body ?? {}) });
    });

  /** None of them knows the payments of another. */
  private find(till: number, uti: string): Deal | undefined {
    const deal = this.cards.find(uti);
    return deal?.till === till ? deal : undefined;
  }

  private handle({ method, url, body }: RelayRequest): Answer {
    const { cards } = this;
    const { searchParams } = new URL(url);
    const till = Number(searchParams.get('tid'));
    if (method === 'POST') return this.order(till, JSON.parse(body ?? ''));
    if (method === 'GET') {
      const deal = this.find(till, searchParams.get('uti') ?? '');
      return deal ? { status: 200, body: statusOf(deal, cards.hasGoneBack(deal)) } : { status: 404 };
    }
    const current = cards.current(till);
    if (!current || cards.fails(0.3)) return { status: 400 };
    cards.end(current, 'refused');
    return { status: 200 };
  }

  private order(till: number, { transType, amountTrans, uti }: Ordered): Answer {
    const { cards } = this;
    const paid = this.find(till, uti);
    if (transType === 'REVERSAL' && !paid) return { status: 400 };
    const order = paid
      ? { invoiceNo: paid.invoiceNo, sum: -paid.sum, tip: 0, stan: uti }
      : { invoiceNo: cards.billAt(till), sum: amountTrans / 100, tip: 0 };
    const deal = cards.plan(till, order);
    return cards.take(deal) ? { status: 400 } : { status: 200, body: { uti: paid ? uti : deal.id } };
  }
}

/** From now on the tills' requests to the shop's own network reach the guests of the evening. */
export function connectLink(cards: Cards, time: SimulatedTime): void {
  globalThis.tillLocalFetch = new Link(cards, time).fetch;
}
