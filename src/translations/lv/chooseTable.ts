/*
 * Latvian texts for picking a table and a way of serving, or going on without a table.
 */
import type { FinishedTranslation } from '../key';

export const chooseTable: FinishedTranslation['chooseTable'] = {
  chooseTable: 'Izvēlieties galdu',
  customTable: 'Cits galds',
  add: 'Pievienot',
  plan: 'Plāns',
  list: 'Saraksts',
  chooseDineMode: 'Izvēlieties apkalpošanas veidu',
  continueWithoutTable: 'Turpināt bez galda',
};
