/*
 * Arabic wording for choosing a price list or leaving it automatic.
 */
import type { FinishedTranslation } from '../key';

export const manualPriceClass: FinishedTranslation['manualPriceClass'] = {
  selectPriceClass: 'اختر قائمة الأسعار',
  automaticOption: 'تلقائي',
};
