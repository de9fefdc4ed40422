import type { Translation } from '../key';

export const modifiers: Translation['modifiers'] = {
  modalTitle: 'حدّد الخيارات',
  minLimit: 'الأدنى %{minLimit} ',
  maxLimit: 'الأقصى %{maxLimit}',
  enterCustomNote: 'نص من عندك: ',
  changeSideDishes: 'تغيير الإضافات',
  addSideDishes: 'اختيار الإضافات',
};
