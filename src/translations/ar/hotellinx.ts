/*
 * Arabic wording for charging a bill to a hotel room through Hotellinx: finding the guest, and the
 * reasons why a charge fails or stays in doubt.
 */
import type { FinishedTranslation } from '../key';

/**
 * Three outcomes must stay distinct: declined, perhaps charged (transferUncertain), and charged
 * but not yet on the invoice (chargedNotSaved). The last one promises that a retry won't charge
 * again.
 */
export const hotellinx: FinishedTranslation['hotellinx'] = {
  noHotels: 'لم يُعدّ أي فندق. أضف فندقًا في لوحة التحكم.',
  noConnection: 'لا يوجد اتصال بخادم Hotellinx. تحقق من الشبكة وأعد المحاولة.',
  noInternet: 'لا يوجد اتصال بالإنترنت، لذلك لا يمكن الوصول إلى Hotellinx',
  communicationError: 'وصل رد غير متوقع من خادم Hotellinx. أعد المحاولة.',
  accountNotExist: 'لا يوجد حساب لهذه الغرفة في Hotellinx',
  accountNotOpen: 'حساب هذه الغرفة غير مفتوح',
  guestCheckedOut: 'غادر النزيل الفندق',
  noCredit: 'لا يمكن لهذا النزيل الدفع على حساب الغرفة',
  wrongAmount: 'لم يقبل Hotellinx المبلغ',
  declinedWithCode: 'رفض Hotellinx قيد المبلغ (الرمز %{code})',
  transferUncertain: 'لم يؤكد الفندق قيد المبلغ. ربما قُيّد على الغرفة بالفعل.',
  chargedNotSaved:
    'قُيّد المبلغ على الغرفة، لكن الدفعة ليست على الفاتورة بعد. اضغط «إعادة المحاولة» لإضافتها. لن يُقيَّد المبلغ على الغرفة مرة أخرى.',
  selectGuest: 'اختر النزيل',
  search: 'البحث عن نزيل',
};
