/*
 * Reads the Hotellinx settings out of the store into one `HotellinxConfig`. The cloud switch
 * decides two values that have no setting of their own: the layout of the frame and the time
 * allowed for connecting, 10 seconds instead of 5. The time allowed for the answer is the same 30
 * seconds for both.
 */
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import type { HotellinxLayout } from './frames';
import { HOTELLINX_LAYOUT } from './frames';

export interface HotellinxConfig {
  host: string;
  port: number;
  posId: string;
  restaurantId: string;
  receiverId: string;
  /** The sum is told by what was sold. */
  useHotellinxCode: boolean;
  invoiceAsTransactionId: boolean;
  isCloud: boolean;
  layout: HotellinxLayout;
  connectTimeoutMs: number;
  answerTimeoutMs: number;
}

const ANSWER_LIMIT = 30_000;

/**
 * Builds a new object on each call, so two results never compare equal by reference.
 */
export function selectHotellinxConfig(state: RootState): HotellinxConfig {
  const isCloud = setting(state, 'useHotellinxCloud');
  return {
    host: setting(state, 'hotellinxHost').trim(),
    port: setting(state, 'hotellinxPort'),
    posId: setting(state, 'hotellPosId'),
    restaurantId: setting(state, 'hotellRestaurantId'),
    receiverId: setting(state, 'hotellReceiverId'),
    useHotellinxCode: setting(state, 'useHotellinxCode'),
    invoiceAsTransactionId: setting(state, 'hotellInvoiceAsTransactionId'),
    isCloud,
    layout: HOTELLINX_LAYOUT[isCloud ? 'cloud' : 'local'],
    connectTimeoutMs: isCloud ? 10_000 : 5000,
    answerTimeoutMs: ANSWER_LIMIT,
  };
}
