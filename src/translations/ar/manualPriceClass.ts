import type { Translation } from '../key';

export const manualPriceClass: Translation['manualPriceClass'] = {
  selectPriceClass: 'اختر قائمة الأسعار',
  automaticOption: 'تلقائي',
};
