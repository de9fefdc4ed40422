import type { InvoicePayment } from '@/features/invoice/types';
import type { SalesSlot } from './hotellinx/frames';

export interface Hotel {
  hotelId: number;
  hotelName: string;
}

/** Where a payment goes, as the cashier names it. */
export interface RoomChoice {
  hotelId: number;
  room: string;
}

/** Who charges rooms for the till: two systems behind the back office, and one that the till speaks with itself. */
export type HotelSystem = 'mews' | 'opera' | 'hotellinx';

/** The payment as a hotel system gives it; its number may still have to be found. */
export type HotelPaymentRecord = Omit<InvoicePayment, 'rowId'> & Partial<Pick<InvoicePayment, 'rowId'>>;

interface Asked {
  room: string;
  guestName: string;
  amountCents: number;
  /** Milliseconds since 1970. */
  sentAt: number;
  /** The room has been charged: nobody need be asked any more, the payment only has to get onto its bill. */
  answer?: HotelPaymentRecord;
}

export interface OfficeCharge extends Asked {
  system: 'mews' | 'opera';
}

/** All that it takes to send the very same again, which the hotel then knows for a repetition. */
export interface HotellinxCharge extends Asked {
  system: 'hotellinx';
  transactionId: string;
  hotelId: number;
  guestNo: number;
  slots: readonly SalesSlot[];
  payment: InvoicePayment;
}

/** A room that may have been charged: kept from before the hotel is asked until the payment is on its bill. */
export type UnconfirmedTransfer = OfficeCharge | HotellinxCharge;

export interface HotelState {
  mews: { mewsActive: boolean };
  opera: { operaActive: boolean };
  hotels: { list: readonly Hotel[] };
  /** By the number of the bill: there is one at most. */
  unconfirmedTransfers: Readonly<Record<number, UnconfirmedTransfer>>;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Hotels/LOAD_HOTELS_SUCCESS': { hotels: readonly Hotel[] };
    'Mews/SET_MEWS_STATUS': { isActive?: boolean };
    'Opera/SET_OPERA_STATUS': { isActive?: boolean };
    HOTELLINX_TRANSFER_UNCONFIRMED: { invoiceNo: number; transfer: UnconfirmedTransfer };
    HOTELLINX_TRANSFER_RESOLVED: { invoiceNo: number };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    hotel: HotelState;
  }
}
