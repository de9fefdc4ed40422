/*
 * Russian texts for the statistics of an invoice's guests, filled in or changed later.
 */
import type { FinishedTranslation } from '../key';

export const statistics: FinishedTranslation['statistics'] = {
  title: 'Статистика',
  clients: 'Гости',
  submit: 'Подтвердить',
  fillStatistics: 'Заполнить статистику',
  editStatistics: 'Изменить статистику',
  chooseAnotherNumber: 'Другое число',
  personsCount: 'Число гостей',
};
