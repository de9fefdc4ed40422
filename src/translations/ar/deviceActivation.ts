/*
 * Arabic wording for tying a device to a till: pick one from the list, then confirm.
 */
import type { FinishedTranslation } from '../key';

/**
 * The warning that another device will be signed out stands both in the list and in the
 * confirmation, so keep the two in agreement.
 */
export const deviceActivation: FinishedTranslation['deviceActivation'] = {
  title: 'أي نقطة بيع هذه؟',
  subtitle: 'اخترها من القائمة',
  unassignedCashpoints: 'المتاحة (%{count})',
  allCashpoints: 'الكل (%{count})',
  assigned: 'مستخدمة',
  callCentre: 'مركز الاتصال',
  allCashpointsWarning: 'إذا اخترت نقطة بيع مستخدمة، فسيتم تسجيل خروج جهازها الحالي',
  noCashpoints: 'لا توجد نقطة بيع متاحة. أضف واحدة في لوحة التحكم.',
  cashpoint: 'نقطة البيع',
  salepoint: 'الفرع',
  confirmTitle: 'هل تريد استخدام نقطة البيع هذه على هذا الجهاز؟',
  confirmContent: 'نقطة البيع المختارة:',
  cancel: 'تراجع',
  confirm: 'تأكيد',
  confirmOverride: 'يستخدم جهاز آخر نقطة البيع هذه. سيتم تسجيل خروجه.',
  failed: 'تعذّر ربط نقطة البيع بالجهاز. أعد المحاولة.',
};
