import type { Invoice, InvoiceRow } from '../types';

const ONLY_HERE = [
  'edits',
  'confirmedEdits',
  'knownTime',
  'cancelledPayments',
  'before',
  'sentLast',
  'isOverThere',
] as const;

/** Without what is only the till's own business. */
export function headerForApi(header: Invoice): Partial<Invoice> {
  const sent: Partial<Invoice> = { ...header };
  for (const name of ONLY_HERE) delete sent[name];
  return sent;
}

export function rowForApi({ before: _, sentLast: __, ...sent }: InvoiceRow): InvoiceRow {
  return sent;
}
