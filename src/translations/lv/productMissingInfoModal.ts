/*
 * Latvian texts for a price, a service card's client and a reference number.
 */
import type { FinishedTranslation } from '../key';

export const productMissingInfoModal: FinishedTranslation['productMissingInfoModal'] = {
  price: 'Cena',
  serviceCardClientRequired: 'Izvēlieties klientu abonementam',
  referenceNo: 'Atsauces numurs',
};
