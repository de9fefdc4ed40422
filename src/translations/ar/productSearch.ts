/*
 * Arabic wording for finding a product by name, barcode or number.
 */
import type { FinishedTranslation } from '../key';

export const productSearch: FinishedTranslation['productSearch'] = {
  searchProduct: 'البحث عن منتج',
  byName: 'بالاسم',
  byBarcode: 'بالباركود',
  byNumber: 'بالرقم',
};
