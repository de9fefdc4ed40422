import type { Translation } from '../key';

export const salesPerson: Translation['salesPerson'] = {
  title: 'البائع',
  search: 'البحث عن مستخدم',
  showOtherSalePoints: 'إظهار مستخدمي الفروع الأخرى',
  noUsers: 'لم يُعثر على مستخدمين',
};
