/*
 * Arabic wording for finding a hotel reservation by room number or name.
 */
import type { FinishedTranslation } from '../key';

/**
 * The hint states a limit of 5 reservations.
 */
export const opera: FinishedTranslation['opera'] = {
  searchByRoomNo: 'رقم الغرفة',
  searchByLastName: 'اسم العائلة',
  searchByRoomOrName: 'الغرفة أو الاسم',
  noRoomsFound: 'لم يُعثر على غرف',
  reservationSearchHint: 'لا يظهر سوى 5 حجوزات. اكتب المزيد إن لم تجد الحجز المطلوب.',
};
