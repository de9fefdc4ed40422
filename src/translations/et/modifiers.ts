/*
 * Estonian texts for choosing a product's options and side dishes.
 */
import type { FinishedTranslation } from '../key';

/**
 * minLimit and enterCustomNote end in a space, as in English; trimming it would run them into what
 * follows.
 */
export const modifiers: FinishedTranslation['modifiers'] = {
  modalTitle: 'Vali lisavalikud',
  minLimit: 'Vähemalt %{minLimit} ',
  maxLimit: 'Kuni %{maxLimit}',
  enterCustomNote: 'Oma tekst: ',
  changeSideDishes: 'Muuda lisandeid',
  addSideDishes: 'Lisa lisandeid',
};
