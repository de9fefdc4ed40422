/*
 * Russian texts for side dishes and wishes. `minLimit` and `enterCustomNote` end in a space that
 * belongs to the text.
 */
import type { FinishedTranslation } from '../key';

export const modifiers: FinishedTranslation['modifiers'] = {
  modalTitle: 'Добавки и пожелания',
  minLimit: 'Мин. %{minLimit} ',
  maxLimit: 'Макс. %{maxLimit}',
  enterCustomNote: 'Свой текст: ',
  changeSideDishes: 'Изменить добавки',
  addSideDishes: 'Выбрать добавки',
};
