/*
 * Finnish texts for picking a price list or leaving it automatic.
 */
import type { FinishedTranslation } from '../key';

export const manualPriceClass: FinishedTranslation['manualPriceClass'] = {
  selectPriceClass: 'Valitse hinnasto',
  automaticOption: 'Automaattinen',
};
