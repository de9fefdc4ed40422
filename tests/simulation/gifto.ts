import { precisionRound } from '@/core/utils/numbers';
import { chargeCard, releaseUnconfirmedAttempt } from '@/features/gifto/operations/chargeCard';
import { reverseGiftoPayment } from '@/features/gifto/operations/reversals';
import { selectOpenCharges, selectUnconfirmedGiftoAttempt } from '@/features/gifto/selectors';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { showPayment } from '@/features/payment/entry/shownPayment';
import { isInSync, submitWhatIsLeft } from '@/features/payment/operations/sync';
import type { PaymentAmounts } from '@/features/payment/types';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Bill } from '../../backoffice/bills';
import type { Dice } from './dice';
import type { Machine } from './machine';
import type { SimulatedTime } from './time';

const GIFTO = 102;
const CARD = { pan: '9233000000000001', cvv: '111' };
/** So long a request may still be on its way to the card. */
const LONGEST_REQUEST = 120_000;

export const isByGifto = ({ paymentType }: Pick<InvoicePayment, 'paymentType'>): boolean => paymentType === GIFTO;

const total = (sums: readonly number[]): number =>
  precisionRound(
    sums.reduce((all, sum) => all + sum, 0),
    2,
  );

/** A gift card that the back office charges for the tills, and what the cashiers make of it. */
export class GiftoCards {
  /** Of their charges a cashier has said what wasn't so. */
  private readonly misjudged = new Set<number>();
  /** Who has tried to return a payment. */
  private readonly returners = new Map<number, { invoiceNo: number; sum: number; tills: Set<number> }>();
  private lastTry = 0;

  constructor(
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
  ) {}

  furnish({ tables }: BackOffice): void {
    tables.put('giftoCards', CARD.pan, { ...CARD, balance: 1_000_000, validTo: '12/2030' });
    tables.put('fixedAnswers', 'Gifto/Config', { path: 'Gifto/Config', data: { paymentTypeId: GIFTO } });
  }

  /** After each start of a till. */
  begun({ store }: Machine): void {
    store.dispatch({ type: 'Gifto/SET_CONFIG', paymentTypeId: GIFTO });
  }

  private async charge({ store }: Machine, invoiceNo: number, sum: number, leavePage: () => void): Promise<void> {
    this.lastTry = this.time.now();
    await store.dispatch(chargeCard(invoiceNo, CARD, sum));
    leavePage();
  }

  /** The guest pays with the card, or what is open about that is settled; false when they pay otherwise. */
  pays(machine: Machine, header: Invoice, sum: number, confirmPayment: (amounts: PaymentAmounts) => void): boolean {
    const { invoiceNo } = header;
    const open = selectUnconfirmedGiftoAttempt(machine.store.getState(), invoiceNo);
    if (!open && !this.dice.happens(0.2)) return false;
    if (open && this.time.now() - this.lastTry > LONGEST_REQUEST && this.dice.happens(0.3)) {
      this.release(machine, invoiceNo);
    } else if (open || isInSync(header)) {
      void this.charge(machine, invoiceNo, sum, showPayment({ invoiceNo, confirmPayment }));
    } else {
      machine.store.dispatch(submitWhatIsLeft(invoiceNo));
      const pressAgain = () => {
        const now = selectInvoice(machine.store.getState(), invoiceNo);
        const isShown = activeInvoice().openInvoiceNo === invoiceNo && !askingForMoney().isRunning();
        if (!now || !isShown || now.closed || !isInSync(now) || getToPaySum(now) !== getToPaySum(header)) return;
        void this.charge(machine, invoiceNo, sum, showPayment({ invoiceNo, confirmPayment }));
      };
      this.time.setTimeout(pressAgain, this.dice.between(300, 3000));
    }
    return true;
  }

  /** Somebody has asked the maker of the card, and may have looked at the wrong one. */
  private release(machine: Machine, invoiceNo: number): void {
    const attempt = selectUnconfirmedGiftoAttempt(machine.store.getState(), invoiceNo);
    const isCharged = !!machine.world.office.tables.get('giftoCharges', `${invoiceNo}-${attempt?.rowId}`);
    if (isCharged && !this.dice.happens(0.05)) return;
    if (isCharged) this.misjudged.add(invoiceNo);
    machine.tell(`says that the gift card was not charged for bill ${invoiceNo}`);
    machine.store.dispatch(releaseUnconfirmedAttempt(invoiceNo));
  }

  giveBack(machine: Machine, payment: InvoicePayment): void {
    const { invoiceNo, rowId, paymentSum: sum } = payment;
    const { tills } = this.returners.get(rowId) ?? { tills: new Set() };
    this.returners.set(rowId, { invoiceNo, sum, tills: tills.add(machine.cashpointId) });
    machine.store
      .dispatch(reverseGiftoPayment({ invoiceNo }, payment))
      .catch((error) => machine.tell(`nothing goes back to the gift card: ${error}`));
  }

  /** All that is still open when the evening is over. */
  async settleAll(machine: Machine): Promise<void> {
    for (const invoiceNo of selectOpenCharges(machine.store.getState())) {
      // The card terminal is asked what it still owes at the same time.
      do await new Promise<void>((resolve) => void this.time.setTimeout(resolve, 1000));
      while (askingForMoney().isRunning());
      await machine.store.dispatch(chargeCard(invoiceNo, CARD, 0));
    }
  }

  /** Cards that were charged and whose bill doesn't have it, or has it twice, and nobody was told. */
  *problems(
    { tables }: BackOffice,
    machines: readonly Machine[],
    bills: readonly Bill[],
    isNamed: (invoiceNo: number) => boolean,
  ): Generator<string> {
    const charges = tables.all('giftoCharges').filter(({ isReturned }) => !isReturned);
    for (const { header } of bills) {
      const { invoiceNo } = header;
      const paid = total(header.payments.filter(isByGifto).map(({ paymentSum }) => paymentSum));
      const ofBill = charges.filter(({ payment }) => payment.invoiceNo === invoiceNo);
      const taken = total(ofBill.map(({ payment }) => payment.paymentSum));
      if (paid === taken || isNamed(invoiceNo) || this.misjudged.has(invoiceNo)) continue;
      yield `the gift card was charged ${taken} for bill ${invoiceNo}, and ${paid} stands on it`;
    }
    const unclear = bills.filter(({ header }) => isNamed(header.invoiceNo) || this.misjudged.has(header.invoiceNo));
    if (!unclear.some(({ header }) => header.payments.some(isByGifto)) && this.misjudged.size === 0) {
      const paid = total(
        bills.flatMap(({ header }) => header.payments.filter(isByGifto)).map((each) => each.paymentSum),
      );
      const counted = total(
        tables
          .all('shifts')
          .flatMap(({ shift }) => (shift.isPosShift ? shift.shiftPayments : []))
          .map(({ paymentTypeId, saleAmount }) => (paymentTypeId === GIFTO ? saleAmount : 0)),
      );
      // A till that heard no answer finds the payment off the bill. When another one has returned it meanwhile, the bill
      // doesn't tell which of them did, and both count it. The card gets its money once all the same. Nor does a bill that
      // has ended tell the till that charged the card whether it did: that one asks the cashier to find out, and counts
      // nothing.
      const mayLack = total(
        [...this.returners.values()].map(({ invoiceNo, sum, tills }) =>
          tills.size > 1 || isNamed(invoiceNo) ? sum : 0,
        ),
      );
      if (counted > paid || counted < total([paid, -mayLack]))
        yield `gift cards paid ${paid} in all, and the shifts have ${counted}`;
    }
    for (const { cashpointId, store } of machines) {
      const open = selectOpenCharges(store.getState());
      if (open.length > 0) yield `till ${cashpointId} still asks whether the gift card was charged for ${open}`;
    }
  }
}
