/*
 * Russian texts for finding a product by name, barcode or number.
 */
import type { FinishedTranslation } from '../key';

export const productSearch: FinishedTranslation['productSearch'] = {
  searchProduct: 'Поиск товара',
  byName: 'По названию',
  byBarcode: 'По штрихкоду',
  byNumber: 'По номеру',
};
