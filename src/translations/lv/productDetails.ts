import type { FinishedTranslation } from '../key';

export const productDetails: FinishedTranslation['productDetails'] = {
  title: 'Preces dati',
  info: 'Informācija',
  info1: '1. informācija',
  info2: '2. informācija',
  showMore: 'Rādīt vairāk',
  showLess: 'Rādīt mazāk',
};
