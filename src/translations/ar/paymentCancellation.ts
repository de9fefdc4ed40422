import type { FinishedTranslation } from '../key';

export const paymentCancellation: FinishedTranslation['paymentCancellation'] = {
  title: 'عكس الدفع',
  cardPaymentTitle: 'عكس الدفع بالبطاقة',
  cardTitle: 'عكس الدفع',
  modalTitle: 'عكس الدفع',
  cancelSuccess: 'تم عكس الدفع',
  cancelFail: 'تعذّر عكس الدفع. تحقق مما إذا كان المبلغ قد أُعيد قبل إعادة المحاولة.',
  paymentCancelConfirmation: 'هل تريد عكس دفع المبلغ %{paymentSum} على الفاتورة %{invoiceNo}؟',
  offlineError: 'لا يمكن عكس المدفوعات دون اتصال',
};
