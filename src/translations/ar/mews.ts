/*
 * Arabic wording for charging a whole invoice to a hotel room: search by room or guest, failures
 * and progress.
 */
import type { FinishedTranslation } from '../key';

/**
 * noPartialPayment has to name both ways out: reverse the earlier payments, or pay by another
 * method.
 */
export const mews: FinishedTranslation['mews'] = {
  noPartialPayment:
    'الدفع على حساب الغرفة يجب أن يشمل الفاتورة كاملة. اعكس عمليات الدفع السابقة أو استخدم طريقة دفع أخرى.',
  room: 'الغرفة %{room}',
  searchByRoomOrGuest: 'الغرفة أو النزيل',
  rooms: 'الغرف (%{count})',
  guests: 'النزلاء (%{count})',
  noRoomsOrGuestsFound: 'لم يُعثر على غرف أو نزلاء',
  paymaster: 'حساب رئيسي بلا غرفة',
  noRoomAssigned: 'بدون غرفة',
  noClientsInGivenRoom: 'لا يوجد نزلاء في هذه الغرفة',
  dataLoadingFailed: 'تعذّر تحميل الغرف والنزلاء. أعد المحاولة.',
  offlineError: 'الدفع على حساب الغرفة يحتاج إلى اتصال بالشبكة',
  paymentInProgress: 'جارٍ القيد على حساب الغرفة',
  floor: 'الطابق %{floor}',
};
