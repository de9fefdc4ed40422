import { fetchData, sendData } from '@/core/api/fetchData';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import type { HotelPaymentRecord } from '../types';

export interface OperaReservation {
  reservationId: string | number;
  /** The room's number. */
  roomId: string;
  guestName: string;
}

interface OperaCharge {
  invoiceNo: number;
  vxUserId: number;
  reservationId: OperaReservation['reservationId'];
  clientName: string;
  roomNumber: string;
}

/** At most five are found. */
export async function getOperaRooms(roomNumber: string, lastName: string): Promise<readonly OperaReservation[]> {
  const query = { roomNumber: encodeURIComponent(roomNumber), lastName: encodeURIComponent(lastName) };
  const found = await withTimeLimit(ANSWER_TIME_LIMIT, () =>
    fetchData<{ reservations?: OperaReservation[] } | null>('Opera/Reservations', query),
  );
  return found?.reservations ?? [];
}

/** Charges what the back office has of the bill; gives the payment that pays it. */
export const postOperaCharges = (charge: OperaCharge, signal?: AbortSignal): Promise<HotelPaymentRecord | null> =>
  sendData('post', 'v2/Opera/Charge', charge, { signal });
