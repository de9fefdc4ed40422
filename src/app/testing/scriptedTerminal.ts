import { PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import type {
  CardTerminal,
  MovedMoney,
  PendingPayment,
  ReversalOrder,
  SaleOrder,
  TerminalAnswer,
} from '@/features/terminals/cardTerminal';

/** Money that the terminal has moved; below 0 what went back. */
export interface Moved {
  invoiceNo: number;
  sum: number;
  id: string;
}

/** What happens to one order: whether the card is charged, and what the till hears of it. */
export interface Fate {
  /** Less than the sum: a partial approval. Null: declined. */
  pays?: (sum: number) => number | null;
  /** The till hears nothing, and the terminal goes on. */
  isLost?: boolean;
  /** Waits for this before anything happens. */
  until?: Promise<unknown>;
  /** The till gives up on the answer, which comes after this. */
  late?: Promise<unknown>;
}

const told = ({ sum, id }: Moved, tipAmount = 0): MovedMoney => ({
  saleAmount: Math.abs(sum) - tipAmount,
  tipAmount,
  stan: id,
  terminalTransactionId: `t${id}`,
  card: '4111111111111111',
});

/** A terminal whose every deed is laid down beforehand, and which remembers what it has done. */
export class ScriptedTerminal {
  readonly moved: Moved[] = [];
  /** For the orders to come, one after the other; then all are paid and answered. */
  fates: Fate[] = [];
  /** What it says when it is asked again; the truth as long as nothing stands here. */
  lookUps: (TerminalAnswer | 'truth')[] = [];
  orders = 0;
  asked = 0;
  cancels = 0;
  tips = 0;

  private async order(invoiceNo: number, sum: number, tip: number): Promise<TerminalAnswer> {
    this.orders += 1;
    const { pays = (asked: number) => asked, isLost = false, until, late } = this.fates.shift() ?? {};
    await until;
    const paid = pays(sum);
    const moved = { invoiceNo, sum: paid ?? 0, id: `${this.orders}` };
    if (paid !== null) this.moved.push(moved);
    if (isLost) return { outcome: 'unknown', why: 'read ECONNRESET' };
    const answer: TerminalAnswer =
      paid === null ? { outcome: 'refused', why: 'No money' } : { outcome: 'approved', money: told(moved, tip) };
    return late ? { outcome: 'unknown', why: 'It took too long', later: late.then(() => answer) } : answer;
  }

  private async truth({ invoiceNo, tipAmount, reversal }: PendingPayment): Promise<TerminalAnswer> {
    this.asked += 1;
    const said = this.lookUps.shift() ?? 'truth';
    if (said !== 'truth') return said;
    const last = this.moved.at(-1);
    const isIt = last?.invoiceNo === invoiceNo && last.sum < 0 === !!reversal;
    return isIt ? { outcome: 'approved', money: told(last, tipAmount) } : { outcome: 'refused', why: 'Not found' };
  }

  readonly driver: CardTerminal = {
    sale:
      ({ invoiceNo, sum, tip }: SaleOrder): ThunkAction<Promise<TerminalAnswer>> =>
      () =>
        this.order(invoiceNo, sum + tip + this.tips, tip + this.tips),
    lookUp: (pending) => () => this.truth(pending),
    cancel: () => async () => {
      this.cancels += 1;
    },
    reverse:
      ({ payment, tipPayment }: ReversalOrder): ThunkAction<Promise<TerminalAnswer>> =>
      () => {
        const tip = tipPayment?.paymentSum ?? 0;
        return this.order(payment.invoiceNo, -(payment.paymentSum + tip), tip);
      },
    returnsTips: true,
  };
}

/** What a bill says that cards have paid of it, tips apart. */
export const byCard = (payments: readonly { paymentType: number; paymentSum: number }[] = []): number[] =>
  payments.flatMap(({ paymentType, paymentSum }) => (paymentType === PaymentTypeId.emv ? [paymentSum] : []));
