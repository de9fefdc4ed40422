/*
 * Finnish texts for clearing the invoices and loading them again; manualResetContent warns that
 * changes not yet sent are lost.
 */
import type { FinishedTranslation } from '../key';

export const user: FinishedTranslation['user'] = {
  manualResetTitle: 'Tyhjennetäänkö laskut ja ladataan ne uudelleen?',
  manualResetContent: 'Menetät kaikki laskujen ja rivien muutokset, joita ei ole lähetetty',
  confirmManualReset: 'Kyllä, tyhjennä',
  denyManualReset: 'Ei',
  resetButton: 'Tyhjennä laskut',
  resetDone: 'Laskut tyhjennetty',
};
