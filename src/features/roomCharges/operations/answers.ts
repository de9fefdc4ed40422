import type { HotelPaymentRecord } from '../types';

/** Why a room wasn't charged, as the cashier reads it. */
export interface RoomChargeFailure {
  /** The hotel has said no to this guest: another one can be chosen at once. */
  isDeclined?: boolean;
  texts: readonly string[];
}

/** What a hotel system makes of a charge. After 'unknown' the room may have been charged. */
export type HotelAnswer =
  | { outcome: 'charged'; payment: HotelPaymentRecord }
  | { outcome: 'refused'; why: RoomChargeFailure }
  | { outcome: 'unknown'; why: RoomChargeFailure };

export const because = (...texts: string[]): RoomChargeFailure => ({ texts });
