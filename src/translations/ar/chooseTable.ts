import type { Translation } from '../key';

export const chooseTable: Translation['chooseTable'] = {
  chooseTable: 'اختر الطاولة',
  customTable: 'طاولة أخرى',
  add: 'إضافة',
  plan: 'المخطط',
  list: 'القائمة',
  chooseDineMode: 'اختر نوع الطلب',
  continueWithoutTable: 'متابعة بدون طاولة',
};
