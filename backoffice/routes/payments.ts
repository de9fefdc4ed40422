import type { PaymentType } from '@/features/paymentTypes/types';
import type { Routes } from '../call';
import { changed } from '../changes';

declare module '../tables' {
  interface TableRows {
    paymentTypes: PaymentType;
    vouchers: { voucherId: number; codeCreation: number; codePrefix: string; printerType: number };
  }
}

export const paymentRoutes: Routes = {
  'GET PaymentTypes': changed('paymentTypes'),
  'GET Vouchers': changed('vouchers'),
};
