/*
 * Estonian texts for a product's missing price, service card client or reference number.
 */
import type { FinishedTranslation } from '../key';

export const productMissingInfoModal: FinishedTranslation['productMissingInfoModal'] = {
  price: 'Hind',
  serviceCardClientRequired: 'Vali teenusekaardile klient',
  referenceNo: 'Viitenumber',
};
