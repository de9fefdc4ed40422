/*
 * Arabic texts for choosing a table or dine mode, or going on without a table.
 */
import type { FinishedTranslation } from '../key';

export const chooseTable: FinishedTranslation['chooseTable'] = {
  chooseTable: 'اختر الطاولة',
  customTable: 'طاولة أخرى',
  add: 'إضافة',
  plan: 'المخطط',
  list: 'القائمة',
  chooseDineMode: 'اختر نوع الطلب',
  continueWithoutTable: 'متابعة بدون طاولة',
};
