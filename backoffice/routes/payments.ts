import type { PaymentType } from '@/features/paymentTypes/types';
import type { Routes } from '../call';
import { changed } from '../changes';

declare module '../tables' {
  interface TableRows {
    paymentTypes: PaymentType;
    hotels: { hotelId: number; hotelName: string };
    vouchers: { voucherId: number; codeCreation: number; codePrefix: string; printerType: number };
  }
}

export const paymentRoutes: Routes = {
  'GET PaymentTypes': changed('paymentTypes'),
  'GET Hotels': changed('hotels'),
  'GET Vouchers': changed('vouchers'),
};
