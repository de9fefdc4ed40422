import type { UnconfirmedTransfer } from './types';

/** Before a hotel is asked to charge a room, and again when more is known of it. */
export const setHotellinxTransferUnconfirmed = (invoiceNo: number, transfer: UnconfirmedTransfer) =>
  ({ type: 'HOTELLINX_TRANSFER_UNCONFIRMED', invoiceNo, transfer }) as const;

/** The room wasn't charged, or the payment gets onto its bill in the same breath. */
export const setHotellinxTransferResolved = (invoiceNo: number) =>
  ({ type: 'HOTELLINX_TRANSFER_RESOLVED', invoiceNo }) as const;
