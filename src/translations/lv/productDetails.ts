/*
 * Latvian labels for a product's details, with captions to show more or less.
 */
import type { FinishedTranslation } from '../key';

export const productDetails: FinishedTranslation['productDetails'] = {
  title: 'Preces dati',
  info: 'Informācija',
  info1: 'Informācija 1',
  info2: 'Informācija 2',
  showMore: 'Rādīt vairāk',
  showLess: 'Rādīt mazāk',
};
