import { useState } from 'react';
import type { Invoice } from '@/features/invoice/types';

/**
 * The bill as it was when its payment began, for as long as that lasts. With the payment already on it, the same sum would
 * count once more: the cashier would read of change after a card was charged.
 */
export function useAskedBill(invoice: Invoice, isPaying: boolean): Invoice {
  const [asked, setAsked] = useState(invoice);
  if (isPaying) return asked;
  if (asked !== invoice) setAsked(invoice);
  return invoice;
}
