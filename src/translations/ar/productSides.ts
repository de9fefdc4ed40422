import type { Translation } from '../key';

export const productSides: Translation['productSides'] = {
  title: 'الإضافات',
  submit: 'إضافة %{amount}',
  next: 'التالي',
  back: 'رجوع',
  noSides: 'لا توجد إضافات',
};
