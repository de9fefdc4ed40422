import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { numberToFixed } from '@/core/utils/numbers';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { shownPayment } from '@/features/payment/entry/shownPayment';
import type { UnconfirmedTransfer } from '../types';

const valuesOf = (invoiceNo: number, { room, guestName, amountCents }: UnconfirmedTransfer) => ({
  invoiceNo,
  // Some guests have an account and no room.
  room: room || guestName,
  amount: numberToFixed(amountCents / 100),
});

/** Stays until somebody has read it: it is about money that only this message names. */
const forGood = { type: 'error', untilRead: true } as const;

/** Where the bill is being paid, the payment says so itself, with the room and the sum: a message would cover them. */
export const tellUnclear = (
  invoiceNo: number,
  key: 'labels.hotellinx.transferUncertain' | 'labels.hotellinx.chargedNotSaved',
): void => {
  if (!shownPayment(invoiceNo)) showToaster(key, { type: 'error', duration: 15_000 });
};

/** A charge was open, and the hotel says no: the view that asked again is gone with it. */
export const tellRefused = (reasons: readonly string[]): void => {
  showToaster('labels.hotelPay.refused', {
    type: 'error',
    duration: 15_000,
    i18nOptions: { reason: reasons.join(' ') },
  });
};

/**
 * The bill was paid elsewhere, too, or has become cheaper, while the room was charged. `whole` is its copy with all that was
 * paid on it; without one nobody here knows that of a bill that has ended elsewhere.
 */
export const tellIfPaidTwice =
  (invoiceNo: number, charge: UnconfirmedTransfer, wasOver: boolean, whole?: Invoice): ThunkAction =>
  (dispatch, getState) => {
    const values = valuesOf(invoiceNo, charge);
    const invoice = whole ?? selectInvoice(getState(), invoiceNo);
    const tooMuch = invoice && invoice.invoiceSum >= 0 ? -getToPaySum(invoice) : 0;
    if (tooMuch > 0) {
      dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { overpaid: tooMuch } });
      showToaster('labels.hotelPay.paidTooMuch', {
        ...forGood,
        i18nOptions: { ...values, tooMuch: numberToFixed(tooMuch) },
      });
    } else if (wasOver && !whole) {
      showToaster('labels.hotelPay.chargedAfterEnd', { ...forGood, i18nOptions: values });
    }
  };

/** The bill has ended, and nobody will find out here whether the room was charged for it. */
export const tellLeftOpen = (invoiceNo: number, charge: UnconfirmedTransfer): void => {
  showToaster('labels.hotelPay.leftOpen', { ...forGood, i18nOptions: valuesOf(invoiceNo, charge) });
};

/** By this line the charge can be found in the hotel's books. */
export const logNotSaved = (invoiceNo: number, charge: UnconfirmedTransfer | undefined, reason: string): void => {
  const { room, amountCents = 0 } = charge ?? {};
  const by = charge?.system === 'hotellinx' ? `Hotellinx tx=${charge.transactionId}` : `Invoice ${invoiceNo}`;
  void addPosErrorLog(`${by} room=${room} amount=${amountCents / 100} charged but payment not saved: ${reason}`);
};

/** The till forgets a charge of which nobody knows how it ended: the log is all that is left of it. */
export const logForgotten = (invoiceNo: number, charge: UnconfirmedTransfer): void => {
  void addPosErrorLog(`Room charge given up without an answer: invoice ${invoiceNo}, ${JSON.stringify(charge)}`);
};
