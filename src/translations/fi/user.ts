import type { FinishedTranslation } from '../key';

export const user: FinishedTranslation['user'] = {
  manualResetTitle: 'Nollataanko laskut?',
  manualResetContent: 'Menetät kaikki laskujen ja rivien muutokset, joita ei ole lähetetty',
  confirmManualReset: 'Kyllä, nollaa',
  denyManualReset: 'Ei',
  resetButton: 'Nollaa laskut',
  resetDone: 'Laskut on nollattu',
};
