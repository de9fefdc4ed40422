import type { Invoice } from '@/features/invoice/types';
import { isInvoiceUnavailable } from './availability';

export interface Arrival {
  /** In the order of the list. */
  listed: readonly Invoice[];
  vxUserId: number;
  cashpointId: number | undefined;
  /** The bill that the user comes back from. */
  leftInvoiceNo: number | null;
  /** The number that the next bill gets. */
  nextInvoiceNo: number | null;
  mayLeaveOpen: boolean;
  /** Whoever has nothing open begins a bill at once. */
  opensNew: boolean;
  hasRows: (invoiceNo: number) => boolean;
}

/** What the screen of open bills leads to when somebody comes to it: a bill by its number, a new one, or nothing. */
export function arrivalMove(arrival: Arrival): number | 'new' | null {
  const { listed, leftInvoiceNo } = arrival;
  const own = listed.find(
    (invoice) => invoice.vxUserId === arrival.vxUserId && !isInvoiceUnavailable(invoice, arrival.cashpointId),
  );
  if (!arrival.mayLeaveOpen && own) return own.invoiceNo;
  if (!arrival.opensNew) return null;
  // A bill that was given up gave its number back.
  const comesBack =
    leftInvoiceNo !== null &&
    (leftInvoiceNo === arrival.nextInvoiceNo || listed.some(({ invoiceNo }) => invoiceNo === leftInvoiceNo));
  if (comesBack) return null;
  return own && !arrival.hasRows(own.invoiceNo) ? own.invoiceNo : 'new';
}
