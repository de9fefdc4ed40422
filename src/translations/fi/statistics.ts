/*
 * Finnish texts for filling in or editing statistics, such as the number of guests.
 */
import type { FinishedTranslation } from '../key';

export const statistics: FinishedTranslation['statistics'] = {
  title: 'Tilastot',
  clients: 'Vieraita',
  submit: 'Vahvista',
  fillStatistics: 'Täytä tilastotiedot',
  editStatistics: 'Muokkaa tilastotietoja',
  chooseAnotherNumber: 'Muu määrä',
  personsCount: 'Vieraiden määrä',
};
