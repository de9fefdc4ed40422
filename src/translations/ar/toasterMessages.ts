/*
 * Arabic notices on whether deleting a row worked.
 */
import type { FinishedTranslation } from '../key';

export const toasterMessages: FinishedTranslation['toasterMessages'] = {
  rowDeletedSuccess: 'تم حذف البند',
  rowDeletedFail: 'تعذّر حذف البند. أعد المحاولة.',
};
