/*
 * Arabic wording for when local network or Bluetooth access is off.
 */
import type { FinishedTranslation } from '../key';

/**
 * Each group says what its access is for: printers and payment terminals, or printers and card
 * readers.
 */
export const permissions: FinishedTranslation['permissions'] = {
  openSettings: 'فتح الإعدادات',
  localNetwork: {
    title: 'الوصول إلى الشبكة المحلية متوقف',
    message: 'تحتاج إليه نقطة البيع للوصول إلى الطابعات وأجهزة الدفع. اسمح به في إعدادات النظام.',
    openSettings: 'فتح الإعدادات',
  },
  bluetooth: {
    title: 'الوصول إلى البلوتوث متوقف',
    message: 'تحتاج إليه نقطة البيع للوصول إلى الطابعات وقارئات البطاقات. اسمح به في إعدادات النظام.',
    openSettings: 'فتح الإعدادات',
  },
};
