import type { HotelPaymentRecord } from '../types';

/** Why a room wasn't charged, as the cashier reads it. */
export interface RoomChargeFailure {
  /** The guests who were found can be charged all the same: another one, or this one a moment later. */
  keepsGuests?: boolean;
  texts: readonly string[];
}

/** What a hotel system makes of a charge. After 'unknown' the room may have been charged. */
export type HotelAnswer =
  | { outcome: 'charged'; payment: HotelPaymentRecord }
  | { outcome: 'refused'; why: RoomChargeFailure }
  | { outcome: 'unknown'; why: RoomChargeFailure };

export const because = (...texts: string[]): RoomChargeFailure => ({ texts });
