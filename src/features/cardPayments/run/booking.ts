import { PaymentTypeId } from '@/core/constants/enums';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import { takePaymentId } from '@/features/counters/operations/rowIds';
import type { Invoice } from '@/features/invoice/types';
import type { MovedMoney, PendingPayment } from '@/features/terminals/cardTerminal';
import { maskPan } from '../cardNumber';
import { confirmTerminalPayment } from '../operations/confirmTerminalPayment';
import { processEmvPaymentReversal, reversalPayments } from '../operations/reversalPayments';
import { clearPendingPayment } from '../pending/record';
import type { AnsweredRecord, PendingRecord } from '../types';
import { isOnDisk, keep } from './keep';

declare module '@/core/services' {
  interface OptionalServices {
    /** Loads a client's card with money that a terminal has taken for it, once for each payment of the terminal. */
    bookCardTopUp: (
      pending: PendingPayment & { clientCardId?: string; money: MovedMoney },
    ) => ThunkAction<Promise<void>>;
  }
}

/** Gives the money its numbers on the bill. Throws when there are none to give. */
export const numbered =
  (pending: PendingRecord, { card = '', ...moved }: MovedMoney): ThunkAction<AnsweredRecord> =>
  (dispatch) => {
    const money = { ...moved, card: maskPan(card) };
    const tipId = money.tipAmount > 0 ? dispatch(takePaymentId()) : null;
    return { ...pending, money, numbers: { tipId, paymentId: dispatch(takePaymentId()), time: actionTime() } };
  };

/** From now on nobody need be asked again, and what is booked already is found by its numbers. */
export const noteAnswer =
  (pending: PendingRecord, money: MovedMoney): ThunkAction<Promise<AnsweredRecord>> =>
  async (dispatch) => {
    let noted: PendingRecord = { ...pending, money };
    try {
      const answered = dispatch(numbered(pending, money));
      noted = answered;
      // Else another payment could get the same numbers after a power cut.
      await isOnDisk();
      return answered;
    } finally {
      await keep(noted);
    }
  };

const bookSale =
  ({ deviceId, vxUserId, money, numbers }: AnsweredRecord, invoice: Invoice): ThunkAction<boolean> =>
  (dispatch) => {
    const { saleAmount, tipAmount, ...known } = money;
    const payment = { ...known, invoice, vxUserId, paymentDevice: deviceId ?? null };
    if (numbers.tipId !== null) {
      const tip = { saleAmount: tipAmount, paymentTypeId: PaymentTypeId.emvTip, rowId: numbers.tipId };
      dispatch(confirmTerminalPayment({ ...payment, ...tip }));
    }
    return dispatch(confirmTerminalPayment({ ...payment, saleAmount, rowId: numbers.paymentId })).endInvoice;
  };

const bookReversal =
  (answered: AnsweredRecord): ThunkAction =>
  (dispatch) => {
    const { paymentId, tipId } = answered.numbers;
    const [main, tip] = dispatch(reversalPayments(answered));
    const wasOpen = answered.reversal?.wasOpen;
    if (main) dispatch(processEmvPaymentReversal(answered.invoiceNo, main, paymentId, wasOpen));
    if (tip) dispatch(processEmvPaymentReversal(answered.invoiceNo, tip, tipId ?? paymentId));
  };

/** Puts the money where it belongs, all of it in one breath. Gives whether that settles the bill. */
const write =
  (answered: AnsweredRecord, invoice: Invoice | undefined): ThunkAction<boolean | Promise<boolean>> =>
  (dispatch) => {
    if (answered.isTopUp) {
      const bookTopUp = service('bookCardTopUp');
      if (!bookTopUp) throw new Error('This till loads no cards');
      return dispatch(bookTopUp(answered)).then(() => false);
    }
    if (answered.reversal) {
      dispatch(bookReversal(answered));
      return false;
    }
    if (!invoice) throw new Error(`There is no invoice ${answered.invoiceNo}`);
    return dispatch(bookSale(answered, invoice));
  };

/** The same, and forgets the record once the disk has the booking. Rejects when nothing was booked; the record stays then. */
export const book =
  (answered: AnsweredRecord, invoice: Invoice | undefined): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    const endInvoice = await dispatch(write(answered, invoice));
    dispatch({ type: 'CardPayments/BOOKED', startTime: answered.startTime });
    if (await isOnDisk()) await clearPendingPayment(answered);
    return endInvoice;
  };
