/*
 * Puts Gifto payments into the common WayOfPaying shape. Questions about a payment or a void are
 * answered from the state that is handed in, while giving money back is left to
 * reverseGiftoPayment. The payment view comes through laterCode by a dynamic import.
 */
import type { RootState } from '@/core/store/state';
import { laterCode } from '@/core/utils/laterCode';
import type { InvoicePayment } from '@/features/invoice/types';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { reverseGiftoPayment } from './operations/reversals';
import { formatGiftoReceiptCard } from './rules/cardNumber';
import { isPositiveGiftoPayment } from './rules/payments';
import { isGiftoEnabled, selectGiftoPaymentTypeId, selectOpenCharges } from './selectors';

const view = laterCode(async () => (await import('./screens/GiftoPaymentView')).GiftoPaymentView);

function whyNotVoid(state: RootState, payments: readonly InvoicePayment[]): PlainTranslationKey | null {
  // A negative row bars the void before anything else is asked: payments of 20 and -5 give
  // voidRefundRow even when the till is offline.
  if (payments.some(({ paymentSum }) => paymentSum < 0)) return 'labels.gifto.reversal.voidRefundRow';
  // With no positive sum there is nothing to reverse, so neither the setting nor the connection
  // matters.
  if (!payments.some(({ paymentSum }) => paymentSum > 0)) return null;
  if (!isGiftoEnabled(state)) return 'labels.gifto.reversal.voidNotEnabled';
  return state.offline.online ? null : 'labels.gifto.reversal.voidOffline';
}

/** Gift cards of another company, which the back office charges. */
export const gifto: WayOfPaying = {
  typeId: selectGiftoPaymentTypeId,
  view: () => view,
  readsScans: true,
  isAtHand: isGiftoEnabled,
  rests: (state) => !state.offline.online,
  openCharges: selectOpenCharges,
  // The transaction id is needed as well: a positive payment without one can't go back.
  mayGoBack: (state, payment) =>
    state.offline.online &&
    isGiftoEnabled(state) &&
    isPositiveGiftoPayment(payment, selectGiftoPaymentTypeId(state)) &&
    !!payment.terminalTransactionId,
  giveBack: (payment, { tell }) => {
    tell(translate('labels.gifto.reversal.inProgress'));
    return reverseGiftoPayment(payment, payment);
  },
  whyNotVoid,
  onPaper: (_state, { card }) => ({ receiptBlock: 'giftoPay', card: formatGiftoReceiptCard(card ?? '') }),
};
