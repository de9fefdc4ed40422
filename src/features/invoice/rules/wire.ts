import type { Invoice, InvoiceRow } from '../types';

/** Without what is only the till's own business. */
export function headerForApi(header: Invoice): Partial<Invoice> {
  const { edits: _, confirmedEdits: __, knownTime: ___, cancelledPayments: ____, before: _____, ...sent } = header;
  return sent;
}

export function rowForApi({ edits: _, before: __, ...sent }: InvoiceRow): InvoiceRow {
  return sent;
}
