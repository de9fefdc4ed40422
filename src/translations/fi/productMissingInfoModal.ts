/*
 * Finnish labels for what a product still lacks: price, service card client or reference number.
 */
import type { FinishedTranslation } from '../key';

export const productMissingInfoModal: FinishedTranslation['productMissingInfoModal'] = {
  price: 'Hinta',
  serviceCardClientRequired: 'Valitse palvelukortin asiakas',
  referenceNo: 'Viitenumero',
};
