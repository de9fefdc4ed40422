/*
 * Estonian texts for filling in statistics and editing them later, including the number of guests.
 */
import type { FinishedTranslation } from '../key';

export const statistics: FinishedTranslation['statistics'] = {
  title: 'Statistika',
  clients: 'Külalised',
  submit: 'Kinnita',
  fillStatistics: 'Täida statistika',
  editStatistics: 'Muuda statistikat',
  chooseAnotherNumber: 'Muu arv',
  personsCount: 'Külaliste arv',
};
