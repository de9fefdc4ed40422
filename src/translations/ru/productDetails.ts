/*
 * Russian texts for the details of a product, with longer parts that unfold and fold.
 */
import type { FinishedTranslation } from '../key';

export const productDetails: FinishedTranslation['productDetails'] = {
  title: 'О товаре',
  info: 'Информация',
  info1: 'Информация 1',
  info2: 'Информация 2',
  showMore: 'Показать ещё',
  showLess: 'Свернуть',
};
