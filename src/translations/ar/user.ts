import type { Translation } from '../key';

export const user: Translation['user'] = {
  manualResetTitle: 'هل أنت متأكد من إعادة ضبط الفواتير؟',
  manualResetContent: 'ستفقد كل التغييرات غير المرسلة على الفواتير وبنودها',
  confirmManualReset: 'نعم، إعادة الضبط',
  denyManualReset: 'لا',
  resetButton: 'إعادة ضبط الفواتير',
  resetDone: 'تمت إعادة ضبط الفواتير',
};
