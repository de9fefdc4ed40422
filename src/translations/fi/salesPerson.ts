/*
 * Finnish texts for choosing a salesperson, with an option to show other sale points' users.
 */
import type { FinishedTranslation } from '../key';

export const salesPerson: FinishedTranslation['salesPerson'] = {
  title: 'Myyjä',
  search: 'Hae käyttäjiä',
  showOtherSalePoints: 'Näytä muiden toimipisteiden käyttäjät',
  noUsers: 'Käyttäjiä ei löytynyt',
};
