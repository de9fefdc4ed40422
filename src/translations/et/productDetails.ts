/*
 * Estonian labels for a product's details and for showing more or less of them.
 */
import type { FinishedTranslation } from '../key';

export const productDetails: FinishedTranslation['productDetails'] = {
  title: 'Toote andmed',
  info: 'Info',
  info1: 'Info 1',
  info2: 'Info 2',
  showMore: 'Näita rohkem',
  showLess: 'Näita vähem',
};
