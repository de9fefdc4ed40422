import type { Translation } from '../key';

export const productDetails: Translation['productDetails'] = {
  title: 'تفاصيل المنتج',
  info: 'معلومات',
  info1: 'معلومات 1',
  info2: 'معلومات 2',
  showMore: 'عرض المزيد',
  showLess: 'عرض أقل',
};
