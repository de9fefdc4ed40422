import dayjs from 'dayjs';
import { DATE_FORMAT, TIME_FORMAT } from '@/core/constants/formats';
import { getInvoicePaidAmount, isPaidInFull } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';

/** When the bill was opened, with the day unless that is today. */
export function openedText(opened: string | null, now: number): string {
  if (!opened) return '';
  const time = dayjs(opened);
  return time.format(time.isSame(now, 'day') ? TIME_FORMAT : `${TIME_FORMAT} ${DATE_FORMAT}`);
}

/** How far a bill is paid; nothing while no payment counts towards it. */
export function paidLabel(invoice: Pick<Invoice, 'payments' | 'roundedSum' | 'invoiceSum'>) {
  if (getInvoicePaidAmount(invoice.payments) === 0) return null;
  return isPaidInFull(invoice) ? 'labels.openInvoices.fullyPaid' : 'labels.openInvoices.partiallyPaid';
}
