/*
 * Arabic captions for buttons that many screens share, plus the names of the keyboard and its
 * backspace key.
 */
import type { FinishedTranslation } from '../key';

export const button: FinishedTranslation['button'] = {
  yes: 'نعم',
  no: 'لا',
  confirm: 'تأكيد',
  cancel: 'تراجع',
  save: 'حفظ',
  edit: 'تعديل',
  back: 'رجوع',
  close: 'إغلاق',
  next: 'التالي',
  clearAll: 'مسح الكل',
  apply: 'تطبيق',
  delete: 'حذف',
  show: 'إظهار',
  hide: 'إخفاء',
  continue: 'متابعة',
  add: 'إضافة',
  tryAgain: 'إعادة المحاولة',
  backspace: 'حذف آخر حرف',
  keyboard: 'لوحة المفاتيح',
};
