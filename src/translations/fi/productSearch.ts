/*
 * Finnish texts for searching products by name, barcode or number.
 */
import type { FinishedTranslation } from '../key';

export const productSearch: FinishedTranslation['productSearch'] = {
  searchProduct: 'Hae tuotteita',
  byName: 'Nimellä',
  byBarcode: 'Viivakoodilla',
  byNumber: 'Numerolla',
};
