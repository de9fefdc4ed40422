/*
 * Finnish texts offering fresh products and prices, to be loaded now or later.
 */
import type { FinishedTranslation } from '../key';

export const dataUpdate: FinishedTranslation['dataUpdate'] = {
  updateAvailable: 'Uusia tietoja saatavilla',
  updateNow: 'Päivitä nyt',
  updateLater: 'Myöhemmin',
  updateAvailableSubtitle: 'Päivitä, niin saat uusimmat tuotteet ja hinnat',
};
