/*
 * Arabic wording for paying by EveryPay QR code.
 */
import type { FinishedTranslation } from '../key';

/**
 * The info text must keep both halves: automatic closing needs the open window, recording a late
 * payment does not.
 */
export const everyPay: FinishedTranslation['everyPay'] = {
  canNotStartOffline: 'الدفع عبر EveryPay يحتاج إلى اتصال بالشبكة',
  scanQrToStartPayment: 'امسح رمز QR للدفع',
  qrPaymentInfo: 'أبقِ هذه النافذة مفتوحة لتُغلق الفاتورة تلقائيًا عند الدفع. الدفعة التي تصل لاحقًا تُسجَّل أيضًا.',
  failedToGeneratePaymentQr: 'تعذّر إنشاء رمز QR للدفع. أعد المحاولة.',
  generatingPaymentQr: 'جارٍ إنشاء رمز QR للدفع',
  generateQR: 'إنشاء رمز QR',
};
