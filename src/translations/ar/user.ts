/*
 * Arabic wording for resetting the invoices.
 */
import type { FinishedTranslation } from '../key';

/**
 * The question has to come with the warning that unsent changes are lost.
 */
export const user: FinishedTranslation['user'] = {
  manualResetTitle: 'هل أنت متأكد من إعادة ضبط الفواتير؟',
  manualResetContent: 'ستفقد كل التغييرات غير المرسلة على الفواتير وبنودها',
  confirmManualReset: 'نعم، إعادة الضبط',
  denyManualReset: 'لا',
  resetButton: 'إعادة ضبط الفواتير',
  resetDone: 'تمت إعادة ضبط الفواتير',
};
