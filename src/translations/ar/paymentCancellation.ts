/*
 * Arabic wording for reversing a payment, by card or otherwise.
 */
import type { FinishedTranslation } from '../key';

/**
 * The failure text asks for a check of whether the money came back before another attempt.
 */
export const paymentCancellation: FinishedTranslation['paymentCancellation'] = {
  title: 'عكس العملية',
  cardPaymentTitle: 'عكس عملية البطاقة',
  cardTitle: 'عكس العملية',
  modalTitle: 'عكس العملية',
  cancelSuccess: 'تم عكس العملية',
  cancelFail: 'تعذّر عكس عملية الدفع. تحقق هل عاد المبلغ قبل أن تعيد المحاولة.',
  paymentCancelConfirmation: 'هل تريد عكس عملية الدفع بمبلغ %{paymentSum} على الفاتورة %{invoiceNo}؟',
  offlineError: 'لا يمكن عكس عمليات الدفع دون اتصال',
};
