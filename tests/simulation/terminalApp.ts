import type { NativeModules } from '@/core/platform/nativeModules';
import { store } from '@/core/store/holder';
import type { Cards, Deal } from './cards';
import type { SimulatedTime } from './time';

type Application = NativeModules['TranslinkModule'];

const failure = (code: string): Error => Object.assign(new Error(code), { code });

/** The payment application on the terminal that each till runs on. */
class TerminalApp {
  constructor(
    private readonly cards: Cards,
    private readonly time: SimulatedTime,
  ) {}

  /** What was asked for under the number of each document. */
  private readonly documents = new Map<string, Deal>();

  private readonly till = (): number => store.getState().cashpoint.assigned?.cashpointId ?? 0;

  private wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => void this.time.setTimeout(resolve, milliseconds));
  }

  /** Shows its own screen until the guest is done. */
  private async follow(deal: Deal): Promise<Deal> {
    const { cards } = this;
    if (cards.fails(0.05)) throw failure('TIMEOUT');
    if (cards.take(deal)) throw failure('TRANSACTION_CANCELED');
    do await this.wait(300);
    while (deal.state === 'open');
    if (cards.fails(0.15)) throw failure('INTERNAL_ERROR');
    return deal;
  }

  readonly operations: Partial<Application> = {
    setApplicationMode: async () => true,
    isReadyForPaymentActivity: async () => true,
    openSaleActivity: async (cents, _currencyCode, documentNr) => {
      const till = this.till();
      const order = { invoiceNo: this.cards.billAt(till), sum: cents / 100, tip: 0 };
      const deal = this.cards.plan(till, order);
      this.documents.set(documentNr, deal);
      const { id, state } = await this.follow(deal);
      return { state: state === 'moved' ? 'APPROVED' : 'DECLINED', operationId: id, STAN: id };
    },
    openCloseDocActivity: async (documentNr, operationId) => {
      await this.wait(50);
      if (this.cards.fails(0.2)) throw failure('RESPONSE_MISSING');
      const deal = this.documents.get(documentNr);
      if (deal && operationId === null) this.cards.takeBack(deal);
    },
    openVoidActivity: async (paidId) => {
      const paid = this.cards.find(paidId);
      if (!paid) throw failure('INVALID_DOCUMENT_NR');
      const order = { invoiceNo: paid.invoiceNo, sum: -paid.sum, tip: 0, stan: paidId };
      const { id, state } = await this.follow(this.cards.plan(this.till(), order));
      if (state !== 'moved') throw failure('TRANSACTION_CANCELED');
      return { operationId: id, STAN: id };
    },
  };
}

/** From now on each till runs on a terminal, beside its payment application. */
export function connectTerminalApp(cards: Cards, time: SimulatedTime): void {
  const { operations } = new TerminalApp(cards, time);
  const value = { TranslinkModule: { constants: {}, operations, listen: () => () => {} } };
  Object.defineProperty(globalThis, 'tillNativeModules', { configurable: true, value });
}
