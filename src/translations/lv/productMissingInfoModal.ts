import type { FinishedTranslation } from '../key';

export const productMissingInfoModal: FinishedTranslation['productMissingInfoModal'] = {
  price: 'Cena',
  serviceCardClientRequired: 'Izvēlieties abonementa klientu',
  referenceNo: 'Atsauces numurs',
};
