/*
 * Latvian texts for filling in or changing guest statistics, with a caption for another number.
 */
import type { FinishedTranslation } from '../key';

export const statistics: FinishedTranslation['statistics'] = {
  title: 'Statistika',
  clients: 'Viesi',
  submit: 'Apstiprināt',
  fillStatistics: 'Aizpildīt statistiku',
  editStatistics: 'Labot statistiku',
  chooseAnotherNumber: 'Cits skaits',
  personsCount: 'Viesu skaits',
};
