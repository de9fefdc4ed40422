import type { Translation } from '../key';

export const productSearch: Translation['productSearch'] = {
  searchProduct: 'البحث عن منتج',
  byName: 'بالاسم',
  byBarcode: 'بالباركود',
  byNumber: 'بالرقم',
};
