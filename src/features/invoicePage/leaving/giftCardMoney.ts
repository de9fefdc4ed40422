import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import { selectInvoice } from '@/features/invoice/selectors';
import type { PlainTranslationKey } from '@/translations/key';

declare module '@/core/services' {
  interface Services {
    /** Gives what the guest paid with gift cards back to them. Rejects with the reason, ready to be shown. */
    reverseGiftoPayments: (invoiceNo: number) => Promise<void>;
  }
}

/** Gift cards have paid on the bill: that money goes back before the bill is voided. */
export function holdsGiftCardMoney(state: RootState, invoiceNo: number): boolean {
  const gifto = service('giftoStatus')?.(state, invoiceNo);
  const { payments = [] } = selectInvoice(state, invoiceNo) ?? {};
  return payments.some(({ paymentType, paymentSum }) => paymentType === gifto?.paymentTypeId && paymentSum > 0);
}

/** Why a bill with gift card money can't be voided now. */
export function whyNotVoid(state: RootState, invoiceNo: number): PlainTranslationKey | null {
  const gifto = service('giftoStatus')?.(state, invoiceNo);
  const { payments = [] } = selectInvoice(state, invoiceNo) ?? {};
  const hasRefund = payments.some((payment) => payment.paymentType === gifto?.paymentTypeId && payment.paymentSum < 0);
  if (hasRefund) return 'labels.gifto.reversal.voidRefundRow';
  if (!holdsGiftCardMoney(state, invoiceNo)) return null;
  if (!gifto?.isEnabled) return 'labels.gifto.reversal.voidNotEnabled';
  return state.offline.online ? null : 'labels.gifto.reversal.voidOffline';
}
