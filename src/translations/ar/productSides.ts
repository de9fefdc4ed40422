/*
 * Arabic wording for stepping through the extras of a product and adding them.
 */
import type { FinishedTranslation } from '../key';

export const productSides: FinishedTranslation['productSides'] = {
  title: 'الإضافات',
  submit: 'إضافة %{amount}',
  next: 'التالي',
  back: 'رجوع',
  noSides: 'لا توجد إضافات',
};
