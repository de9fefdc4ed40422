/*
 * Latvian texts for choosing extras and side dishes. The space that ends minLimit and
 * enterCustomNote belongs to the text.
 */
import type { FinishedTranslation } from '../key';

export const modifiers: FinishedTranslation['modifiers'] = {
  modalTitle: 'Izvēlieties papildinājumus',
  minLimit: 'Vismaz %{minLimit} ',
  maxLimit: 'Līdz %{maxLimit}',
  enterCustomNote: 'Savs teksts: ',
  changeSideDishes: 'Mainīt piedevas',
  addSideDishes: 'Pievienot piedevas',
};
