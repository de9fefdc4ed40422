/*
 * Arabic wording for choosing a salesperson, also from other sale points.
 */
import type { FinishedTranslation } from '../key';

export const salesPerson: FinishedTranslation['salesPerson'] = {
  title: 'البائع',
  search: 'البحث عن مستخدم',
  showOtherSalePoints: 'إظهار مستخدمي الفروع الأخرى',
  noUsers: 'لم يُعثر على مستخدمين',
};
