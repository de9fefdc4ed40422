/*
 * Arabic wording for product details that can be expanded and collapsed again.
 */
import type { FinishedTranslation } from '../key';

export const productDetails: FinishedTranslation['productDetails'] = {
  title: 'تفاصيل المنتج',
  info: 'معلومات',
  info1: 'معلومات 1',
  info2: 'معلومات 2',
  showMore: 'عرض المزيد',
  showLess: 'عرض أقل',
};
