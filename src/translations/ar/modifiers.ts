/*
 * Arabic wording for choosing options and side dishes.
 */
import type { FinishedTranslation } from '../key';

/**
 * The spaces that end minLimit and enterCustomNote belong to the text.
 */
export const modifiers: FinishedTranslation['modifiers'] = {
  modalTitle: 'حدّد الخيارات',
  minLimit: 'الأدنى %{minLimit} ',
  maxLimit: 'الأقصى %{maxLimit}',
  enterCustomNote: 'نص حر: ',
  changeSideDishes: 'تغيير الإضافات',
  addSideDishes: 'اختيار الإضافات',
};
