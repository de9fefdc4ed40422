import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import type { HotelSystem, UnconfirmedTransfer } from './types';

const isHotellinxEnabled = (state: RootState): boolean => setting(state, 'enableHotellinx');

/** Who charges rooms at this till; nobody where the cashier only names the room. */
export function selectHotelSystem(state: RootState): HotelSystem | null {
  const { mews, opera } = state.hotel;
  if (mews.mewsActive) return 'mews';
  if (opera.operaActive) return 'opera';
  return isHotellinxEnabled(state) ? 'hotellinx' : null;
}

export const isHotelIntegrationActive = (state: RootState): boolean => selectHotelSystem(state) !== null;

export const isHotelPayAvailable = (state: RootState): boolean =>
  isHotelIntegrationActive(state) || state.hotel.hotels.list.length > 0;

/** The room that may have been charged for a bill. */
export const selectUnconfirmedTransfer = (state: RootState, invoiceNo: number): UnconfirmedTransfer | undefined =>
  state.hotel.unconfirmedTransfers[invoiceNo];

/** The bills for which a room may have been charged. */
export const selectBillsWithOpenCharge = ({ hotel }: RootState): number[] =>
  Object.keys(hotel.unconfirmedTransfers).map(Number);
