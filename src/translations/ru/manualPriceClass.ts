/*
 * Russian texts for choosing a price list by hand or leaving it automatic.
 */
import type { FinishedTranslation } from '../key';

export const manualPriceClass: FinishedTranslation['manualPriceClass'] = {
  selectPriceClass: 'Выберите прайс-лист',
  automaticOption: 'Автоматически',
};
