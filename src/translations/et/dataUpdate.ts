/*
 * Estonian texts that offer new products and prices, to be loaded now or later.
 */
import type { FinishedTranslation } from '../key';

export const dataUpdate: FinishedTranslation['dataUpdate'] = {
  updateAvailable: 'Uued andmed on saadaval',
  updateNow: 'Uuenda kohe',
  updateLater: 'Hiljem',
  updateAvailableSubtitle: 'Uuenda, et saada uusimad tooted ja hinnad',
};
