import type { Translation } from '../key';

export const statistics: Translation['statistics'] = {
  title: 'الإحصاءات',
  clients: 'الضيوف',
  submit: 'تأكيد',
  fillStatistics: 'إدخال الإحصاءات',
  editStatistics: 'تعديل الإحصاءات',
  chooseAnotherNumber: 'عدد آخر',
  personsCount: 'عدد الضيوف',
};
