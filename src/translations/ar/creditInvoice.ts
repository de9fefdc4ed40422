/*
 * Arabic texts for credit invoices: why one can't be made, which reason the return has, and what
 * happens to a card payment.
 */
import type { FinishedTranslation } from '../key';

/**
 * The names inside `%{...}` are filled in when a text is shown, so `invoiceNo`, `productName` and
 * `paymentSum` must not be translated or renamed. They may move within the sentence, as Arabic
 * word order requires.
 */
export const creditInvoice: FinishedTranslation['creditInvoice'] = {
  creditInvoiceTitle: 'إشعار دائن',
  cannotCredit: 'لا يمكن إصدار إشعار دائن لإشعار دائن',
  validationError: 'لا يمكن إصدار إشعار دائن لهذه الفاتورة',
  salepointNotAllowed: 'هذه الفاتورة تخص فرعًا آخر. أصدر الإشعار الدائن هناك.',
  rowsCredited: 'سبق إصدار إشعارات دائنة لكل بنود هذه الفاتورة',
  creditedMeanwhile: 'صدر إشعار دائن لجزء من هذه البنود في هذه الأثناء. تحقق مما تبقى للإرجاع.',
  unfinishedCredit: 'يجب إنهاء الإشعار الدائن %{invoiceNo} أولًا',
  needsShift: 'لا يمكن إصدار إشعار دائن إلا أثناء الوردية. ابدأ الوردية أولًا.',
  selectAll: 'تحديد الكل',
  enterReturnReasonForProduct: 'سبب الإرجاع: %{productName}',
  returnReasonQuick: 'الأسباب الشائعة',
  returnReason: 'سبب الإرجاع',
  specifyReason: 'أدخل السبب',
  invoiceCardPaymentReversal: 'هل تريد إعادة المبلغ %{paymentSum} إلى البطاقة؟',
  invoiceCardPaymentReversalFailedTitle:
    'تعذّرت إعادة المبلغ إلى البطاقة. هل تريد إصدار الإشعار الدائن بطريقة دفع أخرى؟',
  reversalUnclear: 'لم يتضح بعد هل عاد المبلغ إلى البطاقة',
  returnAmount: 'الكمية المرتجعة',
  quickOptions: 'اختيار سريع',
  creditLastInvoice: 'إشعار دائن لآخر فاتورة',
  creditInvoice: 'إشعار دائن',
};
