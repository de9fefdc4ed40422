/*
 * Finnish texts for modifiers and side dishes; the trailing spaces in minLimit and enterCustomNote
 * belong to the text.
 */
import type { FinishedTranslation } from '../key';

export const modifiers: FinishedTranslation['modifiers'] = {
  modalTitle: 'Valitse lisävalinnat',
  minLimit: 'Vähintään %{minLimit} ',
  maxLimit: 'Enintään %{maxLimit}',
  enterCustomNote: 'Oma teksti: ',
  changeSideDishes: 'Muuta lisukkeita',
  addSideDishes: 'Lisää lisukkeita',
};
