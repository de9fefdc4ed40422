import { PaymentTypeId } from '@/core/constants/enums';
import { provideService } from '@/core/services';
import type { TillStore } from '@/core/store/createTillStore';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { precisionRound } from '@/core/utils/numbers';
import { payByCard } from '@/features/cardPayments/operations/payByCard';
import type { PaidBill } from '@/features/cardPayments/operations/paymentsOfBill';
import { findPaymentsOfBill } from '@/features/cardPayments/operations/paymentsOfBill';
import { reverseCardPayment } from '@/features/cardPayments/operations/reverseCard';
import { reconcilePendingAdyenPayment } from '@/features/cardPayments/pending/reconcile';
import { settleEarlier } from '@/features/cardPayments/run/earlier';
import type { MoneyQuestion } from '@/features/cardPayments/run/state';
import { cardRun, watchRun } from '@/features/cardPayments/run/state';
import type { AdyenConfig } from '@/features/config/types';
import {
  ADYEN_PAYMENT,
  ADYEN_TAP_TO_PAY,
  ASHBURN_CARD_PAYMENT_TERMINAL,
  INGENICO_CARD_PAYMENT_TERMINAL,
  PAYNT_PAX_LOCAL_LINK,
} from '@/features/devices/rules/models';
import type { Device } from '@/features/devices/types';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { showPayment } from '@/features/payment/entry/shownPayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { PaymentAmounts } from '@/features/payment/types';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { ashburnTerminal } from '@/features/terminals/ashburn/ashburnTerminal';
import type { CardTerminal, Conversation, PendingPayment, TerminalAnswer } from '@/features/terminals/cardTerminal';
import { cloudTerminal } from '@/features/terminals/cloud/cloudTerminal';
import { ecrTerminal } from '@/features/terminals/ecr/ecrTerminal';
import { localLinkTerminal } from '@/features/terminals/localLink/localLinkTerminal';
import { AdyenTapToPayTerminal } from '@/features/terminals/sdk/terminals';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Bill } from '../../backoffice/bills';
import { connectCloud } from './cloud';
import { Dice } from './dice';
import { ECR_PORT } from './ecr';
import { connectLink } from './link';
import type { Machine } from './machine';
import { connectSdk } from './sdk';
import { connectTerminalApp } from './terminalApp';
import type { SimulatedTime } from './time';

const MODELS = [INGENICO_CARD_PAYMENT_TERMINAL, ADYEN_PAYMENT, PAYNT_PAX_LOCAL_LINK, ADYEN_TAP_TO_PAY];
/** Each run of the tests plays these evenings. They stay as they are: what goes wrong there is new. */
const PLAYED_EACH_TIME = 1000;

interface Plugged {
  model: number;
  /** The driver is simulated, too, and stands for all others. */
  isScripted?: boolean;
}

export function terminalOf(seed: number, failedBefore: boolean): Plugged {
  if (failedBefore) return { model: INGENICO_CARD_PAYMENT_TERMINAL, isScripted: true };
  const isOld = seed <= PLAYED_EACH_TIME;
  const models = isOld ? MODELS : [...MODELS, ASHBURN_CARD_PAYMENT_TERMINAL];
  const model = new Dice(seed + 0.75).pick(models) ?? INGENICO_CARD_PAYMENT_TERMINAL;
  return { model, isScripted: isOld && model === INGENICO_CARD_PAYMENT_TERMINAL };
}

/** These take the sum that the till has named, without a further tip. */
const TAKES_NO_TIPS = [PAYNT_PAX_LOCAL_LINK, ASHBURN_CARD_PAYMENT_TERMINAL];
const TERMINAL_HOST = '10.0.0.9';
const MERCHANT = { account: 'TernAndThistle', secretExists: true, enableTapToPay: true } as AdyenConfig;

export const isByCard = ({ paymentType }: Pick<InvoicePayment, 'paymentType'>): boolean =>
  paymentType === PaymentTypeId.emv || paymentType === PaymentTypeId.emvTip;

/** What a terminal was asked for, and what came of it. */
export interface Deal {
  id: string;
  till: number;
  invoiceNo: number;
  /** With the tip; below 0 what goes back. */
  sum: number;
  tip: number;
  /** The payment that goes back. */
  stan?: string;
  state: 'open' | 'moved' | 'refused';
}

export type Order = Omit<Deal, 'id' | 'till' | 'state'>;

/** Money for a client's card has the moment for its number, and no bill. */
const isTopUp = ({ invoiceNo }: Pick<Deal, 'invoiceNo'>): boolean => invoiceNo > 1_000_000_000;

const unknown = (why: string): TerminalAnswer => ({ outcome: 'unknown', why });

const told = ({ id, sum, tip, state }: Deal): TerminalAnswer =>
  state === 'moved'
    ? {
        outcome: 'approved',
        money: {
          saleAmount: precisionRound(Math.abs(sum) - tip, 2),
          tipAmount: tip,
          stan: id,
          terminalTransactionId: id,
        },
      }
    : { outcome: 'refused', why: 'No money' };

/** The card terminals beside the tills, the guests at them, and what each cashier makes of it. */
export class Cards {
  private readonly deals: Deal[] = [];
  /** Bills of which a cashier has read that something about their card money is open. */
  private readonly named = new Set<number>();
  /** Bills about whose money a cashier was asked, and said what wasn't so. */
  private readonly misjudged = new Set<number>();
  private readonly machines = new Map<number, Machine>();
  /** The last bill of each till that a driver was asked to charge, and how many deals there were before that. */
  private readonly orders = new Map<number, { invoiceNo: number; earlier: number }>();
  private isCalm: boolean;
  private model = 0;
  private isScripted = false;
  private lastNumber = 1000;

  constructor(
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    isFaultless: boolean,
    private readonly cutPower: (cashpointId: number) => void,
    private readonly tell: (line: string) => void,
  ) {
    this.isCalm = isFaultless;
  }

  /** All tills of the evening charge cards here; gives the function that ends that. */
  open(office: BackOffice, { model, isScripted }: Plugged): () => void {
    this.model = model;
    connectCloud(office, this, this.time);
    connectLink(this, this.time);
    if (model === ASHBURN_CARD_PAYMENT_TERMINAL) connectTerminalApp(this, this.time);
    else connectSdk(office, this.time);
    const drivers: Partial<Record<number, CardTerminal>> = {
      [INGENICO_CARD_PAYMENT_TERMINAL]: ecrTerminal,
      [ADYEN_PAYMENT]: cloudTerminal,
      [PAYNT_PAX_LOCAL_LINK]: localLinkTerminal,
      [ADYEN_TAP_TO_PAY]: AdyenTapToPayTerminal,
      [ASHBURN_CARD_PAYMENT_TERMINAL]: ashburnTerminal,
    };
    const own = isScripted ? undefined : drivers[model];
    this.isScripted = !!isScripted;
    return provideService('cardTerminals', { [model]: own ? this.watched(own) : this.driver });
  }

  /** A terminal that takes documents answers there. */
  isAt = (host: string): boolean => host === TERMINAL_HOST && !this.isScripted;

  deviceOf = ({ cashpointId }: Machine): Device => ({
    deviceId: this.model,
    port: 'TCP',
    ip: TERMINAL_HOST,
    ...(this.isScripted ? {} : { tcpport: ECR_PORT }),
    deviceInfo: JSON.stringify({ serialNumber: `${cashpointId}`, authToken: 'paired' }),
  });

  calmDown(): void {
    this.isCalm = true;
  }

  fails(share: number): boolean {
    return this.dice.happens(share) && !this.isCalm;
  }

  private wait(least: number, most: number): Promise<void> {
    return new Promise((resolve) => this.time.setTimeout(resolve, this.dice.between(least, most)));
  }

  private tillOf = ({ cashpoint }: RootState): number => cashpoint.assigned?.cashpointId ?? 0;

  end(deal: Deal, state: Deal['state']): void {
    if (deal.state !== 'open') return;
    deal.state = state;
    this.tell(
      `terminal ${deal.till}: ${deal.id} of bill ${deal.invoiceNo}, ${deal.sum} with tip ${deal.tip}, ${state}`,
    );
  }

  /** The guest comes to a decision, whatever becomes of the till. */
  private begin(deal: Deal): void {
    const { time, dice } = this;
    const decide = () => {
      const isSale = deal.sum > 0;
      const isWhole = this.model === ASHBURN_CARD_PAYMENT_TERMINAL;
      if (isSale && !isWhole && dice.happens(0.05)) deal.sum = precisionRound(deal.sum / 2, 2);
      else if (isSale && dice.happens(0.2) && !TAKES_NO_TIPS.includes(this.model)) {
        deal.tip = 1;
        deal.sum = precisionRound(deal.sum + 1, 2);
      }
      this.end(deal, dice.happens(0.1) ? 'refused' : 'moved');
      this.mayCutPower(deal.till);
    };
    time.later(decide, dice.between(500, 30_000));
  }

  /** At the worst moments. */
  private mayCutPower(till: number): void {
    const cut = () => {
      if (!this.isCalm) this.cutPower(till);
    };
    // Either right away, while it is written down, or some time later.
    if (this.fails(0.05)) this.time.later(cut, this.dice.between(1, this.dice.happens(0.5) ? 40 : 800));
  }

  private nextNumber(): string {
    this.lastNumber += 1;
    return String(this.lastNumber);
  }

  plan = (till: number, order: Order): Deal => ({
    ...order,
    id: this.nextNumber(),
    till,
    state: 'open',
  });

  /** Gives why the terminal doesn't even begin. */
  take(deal: Deal): 'Busy' | 'That money has gone back' | null {
    const { till, stan } = deal;
    if (this.current(till)) return 'Busy';
    const isDouble = !!stan && this.deals.some((each) => each.stan === stan && each.state !== 'refused');
    if (isDouble) return 'That money has gone back';
    // Before the guest sees it: another till may ask for the same a moment later.
    this.deals.push(deal);
    this.time.later(() => this.begin(deal), this.dice.between(5, 100));
    return null;
  }

  /** A terminal may give back what nobody has confirmed. */
  takeBack(deal: Deal): void {
    if (deal.state !== 'moved' || !this.fails(0.5)) return;
    deal.state = 'refused';
    this.tell(`terminal ${deal.till}: ${deal.id} was taken back`);
  }

  billAt = (till: number): number => this.orders.get(till)?.invoiceNo ?? 0;
  find = (dealId: string): Deal | undefined => this.deals.find(({ id }) => id === dealId);
  current = (till: number): Deal | undefined => this.deals.find((each) => each.till === till && each.state === 'open');
  lastMoved = (till: number, invoiceNo: number): Deal | undefined =>
    this.deals.findLast((each) => each.till === till && each.invoiceNo === invoiceNo && each.state === 'moved');
  hasGoneBack = ({ id }: Deal): boolean => this.deals.some(({ stan, state }) => stan === id && state === 'moved');

  private async ask(till: number, order: Order, { note }: Conversation): Promise<TerminalAnswer> {
    const deal = this.plan(till, order);
    await note({ transactionId: deal.id });
    if (this.fails(0.05)) return { outcome: 'refused', why: 'No connection' };
    this.mayCutPower(till);
    const objection = this.take(deal);
    if (objection) return { outcome: 'refused', why: objection };
    const settled = this.outcome(till, deal);
    if (!this.fails(0.2)) return settled;
    await this.wait(100, 40_000);
    return { ...unknown('read ECONNRESET'), ...(this.fails(0.3) ? { later: settled } : {}) } as TerminalAnswer;
  }

  /** The till is about to book money, maybe long after somebody looked at the bill. */
  private note(till: number, invoiceNo: number): void {
    const machine = this.machines.get(till);
    machine?.world.meetings.note(machine, invoiceNo);
  }

  private async outcome(till: number, deal: Deal): Promise<TerminalAnswer> {
    do await this.wait(20, 300);
    while (deal.state === 'open');
    this.note(till, deal.invoiceNo);
    this.mayCutPower(till);
    return told(deal);
  }

  private async lookUp({ transactionId }: PendingPayment, signal: AbortSignal): Promise<TerminalAnswer> {
    await this.wait(50, 3000);
    if (this.fails(0.3)) return unknown('Nobody answers');
    const deal = this.deals.find(({ id }) => id === transactionId);
    if (!deal) return { outcome: 'refused', why: 'Not found' };
    const settled = await this.outcome(deal.till, deal);
    return signal.aborted ? unknown('Nobody listens') : settled;
  }

  private readonly driver: CardTerminal = {
    sale:
      ({ invoiceNo, sum, tip }, conversation) =>
      (_dispatch, getState) =>
        this.ask(this.tillOf(getState()), { invoiceNo, sum: sum + tip, tip }, conversation),
    reverse:
      ({ payment, tipPayment }, conversation) =>
      (_dispatch, getState) => {
        const { invoiceNo, stan = '', paymentSum } = payment;
        const tip = tipPayment?.paymentSum ?? 0;
        const order = { invoiceNo, stan, sum: -precisionRound(paymentSum + tip, 2), tip };
        return this.ask(this.tillOf(getState()), order, conversation);
      },
    returnsTips: true,
    lookUp: (pending, _device, signal) => () => this.lookUp(pending, signal),
    cancel:
      ({ transactionId }) =>
      async () => {
        await this.wait(20, 1000);
        const deal = this.deals.find(({ id }) => id === transactionId);
        if (deal?.state !== 'open' || this.fails(0.3)) throw new Error('Too late');
        this.end(deal, 'refused');
      },
  };

  /** A driver of the tills' own, whose terminal hangs on the simulated guests. */
  private watched({ sale, lookUp, reverse, ...driver }: CardTerminal): CardTerminal {
    const watch =
      (invoiceNo: number, ask: ThunkAction<Promise<TerminalAnswer>>): ThunkAction<Promise<TerminalAnswer>> =>
      async (dispatch, getState) => {
        const till = this.tillOf(getState());
        const heard = (answer: TerminalAnswer): TerminalAnswer => {
          if (answer.outcome === 'approved') this.note(till, invoiceNo);
          return answer;
        };
        const answer = await dispatch(ask);
        return answer.outcome === 'unknown' && answer.later
          ? { ...answer, later: answer.later.then(heard) }
          : heard(answer);
      };
    const begin: typeof watch = (invoiceNo, ask) => (dispatch, getState) => {
      this.orders.set(this.tillOf(getState()), { invoiceNo, earlier: this.deals.length });
      return dispatch(watch(invoiceNo, ask));
    };
    return {
      ...driver,
      sale: (order, conversation) => begin(order.invoiceNo, sale(order, conversation)),
      ...(reverse && {
        reverse: (order, conversation) => begin(order.payment.invoiceNo, reverse(order, conversation)),
      }),
      ...(lookUp && {
        lookUp: (pending, ...given) => watch(pending.invoiceNo, lookUp(pending, ...given)),
      }),
    };
  }

  /** After each start of a till: somebody reads its screen, and answers what it asks. */
  begun(machine: Machine): void {
    const { store, cashpointId } = machine;
    this.machines.set(cashpointId, machine);
    // A power cut at a till that runs on its terminal ends the payment as well.
    const current = this.current(cashpointId);
    if (current && this.model === ASHBURN_CARD_PAYMENT_TERMINAL) this.end(current, 'refused');
    store.dispatch({ type: 'Config/LOAD_ADYEN_CONFIG', adyenConfig: MERCHANT });
    const attributes = { adyenStoreReference: { textValue: 'store-1' } };
    store.dispatch({ type: 'Cashpoint/LOAD_SALES_POINT_ATTRIBUTES', attributes } as never);
    store.dispatch({ type: 'Devices/ADD_DEVICE', device: this.deviceOf(machine) });
    this.read(store);
    let asked: MoneyQuestion | null = null;
    watchRun(({ question }) => {
      if (question === asked) return;
      asked = question;
      if (question) this.time.setTimeout(() => this.answer(cashpointId, question), this.dice.between(500, 40_000));
    });
    void store.dispatch(reconcilePendingAdyenPayment());
  }

  /** As far as the cashier sees what the terminal shows. */
  private answer(till: number, question: MoneyQuestion): void {
    if (cardRun().question !== question) return;
    const { pending, answer } = question;
    const { invoiceNo, saleAmount: sum } = pending;
    const known = this.deals.slice(this.orders.get(till)?.earlier);
    const last = known.findLast((each) => each.till === till && each.invoiceNo === invoiceNo);
    const hasMoved = last?.state === 'moved';
    const isWrong = this.fails(0.1);
    // What the guest added at the terminal, or couldn't pay, stands on its paper only.
    const isTooEarly = last?.state === 'open';
    if (isWrong || isTooEarly || (hasMoved && Math.abs(last.sum) !== sum)) this.misjudged.add(invoiceNo);
    this.tell(`${till} says that the money of bill ${invoiceNo} ${hasMoved === isWrong ? 'stayed' : 'moved'}`);
    this.note(till, invoiceNo);
    answer(hasMoved !== isWrong);
  }

  private read(store: TillStore): void {
    let { toasts } = store.getState().toaster;
    store.subscribe(() => {
      const shown = store.getState().toaster.toasts;
      if (shown === toasts) return;
      toasts = shown;
      for (const { message, subMessage } of shown) {
        for (const [number] of `${message} ${subMessage}`.matchAll(/\b\d{7,14}\b/g)) this.named.add(Number(number));
      }
    });
  }

  /** While a terminal works, the screen lets nobody do anything but stop it. */
  isBusy({ cashpointId }: Machine): boolean {
    const isBusy = askingForMoney().isRunning();
    if (isBusy && this.fails(0.05)) {
      this.tell(`${cashpointId} stops the terminal`);
      cardRun().stop?.();
    }
    return isBusy;
  }

  /** The guest has a card at hand. */
  takes(): boolean {
    return this.dice.happens(0.4);
  }

  pay(machine: Machine, header: Invoice, sum: number, confirmPayment: (amounts: PaymentAmounts) => void): void {
    const { store } = machine;
    const leavePage = showPayment({ invoiceNo: header.invoiceNo, confirmPayment });
    void store.dispatch(payByCard(header, amountsOf(header, sum), this.deviceOf(machine))).finally(leavePage);
  }

  giveBack(machine: Machine, payment: InvoicePayment, { payments, closed }: PaidBill): void {
    if (payment.paymentSum <= 0 || !payment.stan || payment.paymentType !== PaymentTypeId.emv) return;
    machine.store
      .dispatch(
        reverseCardPayment(
          { payment, payments, device: this.deviceOf(machine), isBillOpen: !closed },
          { tell: () => {}, onStop: () => {} },
        ),
      )
      .catch((error) => machine.tell(`no money goes back: ${error}`));
  }

  /** A guest comes back with the receipt. */
  giveBackLater(machine: Machine): void {
    const deal = this.dice.pick(this.deals.filter(({ sum, state }) => sum > 0 && state === 'moved'));
    if (!deal || !machine.isConnected) return;
    machine.tell(`gives money of bill ${deal.invoiceNo} back`);
    machine.store.dispatch(findPaymentsOfBill(deal.invoiceNo)).then(
      (bill) => {
        const payment = bill.payments.find((each) => each.terminalTransactionId === deal.id || each.stan === deal.id);
        if (payment) this.giveBack(machine, payment, bill);
      },
      () => {},
    );
  }

  /** What the terminals took for clients' cards; unclear when a cashier was mistaken, or left alone with it. */
  topUps(): { sum: number; isClear: boolean } {
    const deals = this.deals.filter(isTopUp);
    const moved = deals.filter(({ state }) => state === 'moved');
    const sum = moved.reduce((all, deal) => precisionRound(all + deal.sum - deal.tip, 2), 0);
    // Also of an order that no terminal has ever heard of.
    const doubtful = [...this.misjudged, ...this.named].filter((invoiceNo) => isTopUp({ invoiceNo }));
    return { sum, isClear: doubtful.length === 0 };
  }

  isNamed = (invoiceNo: number): boolean => this.named.has(invoiceNo);

  /** The end of the evening finds out what nobody has asked about: as the next guest with a card would. */
  settle({ store }: Machine): void {
    // Some terminals can't say that they have never heard of an order.
    const isForCashier = !this.isScripted && [...TAKES_NO_TIPS, INGENICO_CARD_PAYMENT_TERMINAL].includes(this.model);
    const askCashier = () => void askingForMoney().run(() => store.dispatch(settleEarlier()));
    if (isForCashier) askCashier();
    else {
      void store.dispatch(reconcilePendingAdyenPayment()).then((outcome) => {
        // The till died before the order had a name by which its terminal could find it.
        if (outcome === 'ambiguous') this.time.setTimeout(askCashier, 60_000);
      });
    }
  }

  /** Money that moved and stands on no bill, or twice, and nobody was told. */
  *problems(machines: readonly Machine[], bills: readonly Bill[]): Generator<string> {
    const ids = new Set<string>();
    const booked = new Map<number, number>();
    for (const { header } of bills) {
      for (const { terminalTransactionId, paymentType, paymentSum } of header.payments.filter(isByCard)) {
        // Some terminals know money that goes back by the number of the payment.
        const name = `${paymentType}/${terminalTransactionId}/${paymentSum > 0}`;
        if (terminalTransactionId && ids.has(name)) yield `card payment ${name} is there twice`;
        ids.add(name);
        booked.set(header.invoiceNo, precisionRound((booked.get(header.invoiceNo) ?? 0) + paymentSum, 2));
      }
    }
    const moved = new Map<number, number>();
    for (const { invoiceNo, sum, state } of this.deals) {
      if (state === 'moved' && !isTopUp({ invoiceNo }))
        moved.set(invoiceNo, precisionRound((moved.get(invoiceNo) ?? 0) + sum, 2));
    }
    for (const invoiceNo of new Set([...moved.keys(), ...booked.keys()])) {
      const [paid = 0, taken = 0] = [booked.get(invoiceNo), moved.get(invoiceNo)];
      if (paid === taken || this.named.has(invoiceNo) || this.misjudged.has(invoiceNo)) continue;
      yield `cards paid ${taken} for bill ${invoiceNo}, and ${paid} stands on it`;
    }
    for (const machine of machines) {
      const { cashpointId, store } = machine;
      if (machine.act(() => askingForMoney().isRunning())) yield `till ${cashpointId} still waits for somebody's money`;
      if (store.getState().cardPayments.hasPending)
        yield `till ${cashpointId} still asks what became of a card payment`;
    }
  }
}
