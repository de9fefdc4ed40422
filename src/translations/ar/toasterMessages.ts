import type { Translation } from '../key';

export const toasterMessages: Translation['toasterMessages'] = {
  rowDeletedSuccess: 'تم حذف البند',
  rowDeletedFail: 'تعذّر حذف البند. أعد المحاولة.',
};
