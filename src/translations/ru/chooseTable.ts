/*
 * Russian texts for picking a table and a kind of service, or going on without a table.
 */
import type { FinishedTranslation } from '../key';

export const chooseTable: FinishedTranslation['chooseTable'] = {
  chooseTable: 'Выберите стол',
  customTable: 'Другой стол',
  add: 'Добавить',
  plan: 'План',
  list: 'Список',
  chooseDineMode: 'Выберите вид обслуживания',
  continueWithoutTable: 'Продолжить без стола',
};
