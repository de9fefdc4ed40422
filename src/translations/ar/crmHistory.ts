/*
 * Arabic wording for the purchase history of a client or a company over a chosen period, with
 * separate texts for a failed load and an empty result.
 */
import type { FinishedTranslation } from '../key';

export const crmHistory: FinishedTranslation['crmHistory'] = {
  thisMonth: 'هذا الشهر',
  previousMonth: 'الشهر الماضي',
  selectPeriod: 'الفترة',
  notRead: 'تعذّر تحميل المشتريات',
  noHistory: 'لا توجد مشتريات في هذه الفترة',
  businessClientHistory: 'مشتريات الشركة',
  topProducts: 'الأكثر شراءً',
  topProductsBusinessClient: 'الأكثر شراءً للشركة',
};
