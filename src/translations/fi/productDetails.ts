/*
 * Finnish texts for a product's details, with numbered information fields and a switch for showing
 * more or less.
 */
import type { FinishedTranslation } from '../key';

export const productDetails: FinishedTranslation['productDetails'] = {
  title: 'Tuotteen tiedot',
  info: 'Lisätieto',
  info1: 'Lisätieto 1',
  info2: 'Lisätieto 2',
  showMore: 'Näytä lisää',
  showLess: 'Näytä vähemmän',
};
