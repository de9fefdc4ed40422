/*
 * Arabic wording for entering and editing the number of guests, with another number as a choice.
 */
import type { FinishedTranslation } from '../key';

export const statistics: FinishedTranslation['statistics'] = {
  title: 'الإحصاءات',
  clients: 'الضيوف',
  submit: 'تأكيد',
  fillStatistics: 'إدخال الإحصاءات',
  editStatistics: 'تعديل الإحصاءات',
  chooseAnotherNumber: 'عدد آخر',
  personsCount: 'عدد الضيوف',
};
