import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { takesPayments } from '@/features/invoice/rules/stored';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoicePayment } from '@/features/invoice/types';
import { isReversed } from '../operations/reversalPayments';
import type { AnsweredRecord, PendingRecord } from '../types';

/** Where money of an earlier payment stands: on its bill, still to be written there, or its bill has ended without it. */
export type PlaceOfMoney = 'booked' | 'missing' | 'over';

/** The same payment, by whichever of its names is known. Some terminals give money back under the name that it came by. */
const isSame =
  ({ serviceId, money, numbers, reversal }: AnsweredRecord) =>
  ({ rowId, paymentSum, terminalTransactionId, additionalInfo }: InvoicePayment): boolean =>
    rowId === numbers.paymentId ||
    (paymentSum < 0 === !!reversal &&
      ((!!money.terminalTransactionId && terminalTransactionId === money.terminalTransactionId) ||
        (!!serviceId && additionalInfo === serviceId)));

/**
 * What the cashier has confirmed has none of the terminal's names, and the terminal may approve it after all. Its bill may have
 * another number by then, or be gone.
 */
export const isBookedHere = ({ cardPayments }: RootState, { startTime }: PendingRecord): boolean =>
  cardPayments.booked.includes(startTime);

/** Rejects when the bill has left the till and the back office can't be asked. */
export const findPlaceOfMoney =
  (answered: AnsweredRecord): ThunkAction<Promise<PlaceOfMoney>> =>
  async (_dispatch, getState) => {
    if (isBookedHere(getState(), answered)) return 'booked';
    // Whoever loads clients' cards knows the payments that it had.
    if (answered.isTopUp) return 'missing';
    const { invoiceNo, reversal } = answered;
    const held = selectInvoice(getState(), invoiceNo);
    const isBooked = (payments: readonly InvoicePayment[] = []): boolean =>
      payments.some(isSame(answered)) || (!!reversal && isReversed(getState(), reversal.payment, payments));
    if (isBooked(held?.payments)) return 'booked';
    // What went back for a closed bill goes to the back office, unless that has it (`isReversalThere`).
    if (reversal && (held || invoiceNo === reversal.payment.invoiceNo)) return 'missing';
    if (held) return takesPayments(held) && !held.canceled ? 'missing' : 'over';
    // Meanwhile no card can be charged here.
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
    if (isBooked(found?.invoice.payments)) return 'booked';
    if (found?.isOpen) throw new Error(`Invoice ${invoiceNo} is still to come from the back office`);
    // A credit invoice that has ended without it: then it stands with the payment that it came from.
    return reversal ? 'missing' : 'over';
  };
