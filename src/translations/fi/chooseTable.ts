/*
 * Finnish texts for choosing a table or a way of dining, or going on without a table.
 */
import type { FinishedTranslation } from '../key';

export const chooseTable: FinishedTranslation['chooseTable'] = {
  chooseTable: 'Valitse pöytä',
  customTable: 'Muu pöytä',
  add: 'Lisää',
  plan: 'Kartta',
  list: 'Luettelo',
  chooseDineMode: 'Valitse palvelutapa',
  continueWithoutTable: 'Jatka ilman pöytää',
};
