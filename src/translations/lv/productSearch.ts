/*
 * Latvian texts for finding products by name, barcode or number.
 */
import type { FinishedTranslation } from '../key';

export const productSearch: FinishedTranslation['productSearch'] = {
  searchProduct: 'Meklēt preces',
  byName: 'Pēc nosaukuma',
  byBarcode: 'Pēc svītrkoda',
  byNumber: 'Pēc numura',
};
