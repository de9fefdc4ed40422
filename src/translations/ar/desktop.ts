/*
 * Arabic wording for a desktop till that cannot start or cannot open its guest display.
 */
import type { FinishedTranslation } from '../key';

export const desktop: FinishedTranslation['desktop'] = {
  cannotStart: 'تعذّر تشغيل نقطة البيع',
  diskFull: 'القرص ممتلئ. أفرغ بعض المساحة ثم شغّل نقطة البيع من جديد.',
  diskReadOnly: 'لا يمكن الكتابة على القرص',
  guestDisplayTitle: 'خطأ في شاشة الضيف',
  guestDisplayFailed: 'تعذّر فتح شاشة الضيف. أعد تشغيل نقطة البيع.',
  errorCode: 'رمز الخطأ',
};
