import type { Invoice } from '@/features/invoice/types';

type Numbered = Pick<Invoice, 'invoiceNo'>;

/** Gives the whole bill a discount that the cashier has chosen. */
export const addDiscountToInvoice = ({ invoiceNo }: Numbered, discountId: number) =>
  ({ type: 'Discounts/ADD_MANUAL', invoiceNo, discountId }) as const;

export const removeDiscountFromInvoice = ({ invoiceNo }: Numbered, discountId: number) =>
  ({ type: 'Discounts/REMOVE_MANUAL', invoiceNo, discountId }) as const;
