/*
 * Estonian texts for choosing a table from a floor plan or a list, or going on without one.
 */
import type { FinishedTranslation } from '../key';

export const chooseTable: FinishedTranslation['chooseTable'] = {
  chooseTable: 'Vali laud',
  customTable: 'Muu laud',
  add: 'Lisa',
  plan: 'Saaliplaan',
  list: 'Loend',
  chooseDineMode: 'Vali teenindusviis',
  continueWithoutTable: 'Jätka lauata',
};
