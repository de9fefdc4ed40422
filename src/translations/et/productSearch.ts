/*
 * Estonian labels for searching products by name, barcode or number.
 */
import type { FinishedTranslation } from '../key';

export const productSearch: FinishedTranslation['productSearch'] = {
  searchProduct: 'Otsi toodet',
  byName: 'Nime järgi',
  byBarcode: 'Triipkoodi järgi',
  byNumber: 'Numbri järgi',
};
