/*
 * Arabic texts for paying in cash: the amounts, the change due and the buttons.
 */
import type { FinishedTranslation } from '../key';

export const cashPayment: FinishedTranslation['cashPayment'] = {
  title: 'نقدي',
  titleShort: 'نقدي',
  currencies: 'العملات',
  manual: 'مبلغ آخر',
  sum: 'المبلغ',
  returnPayment: 'الباقي للعميل',
  morePayment: 'المتبقي للدفع',
  paid: 'المدفوع',
  confirm: 'تأكيد',
  complete: 'إنهاء',
  close: 'إغلاق',
};
