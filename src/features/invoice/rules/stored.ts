import type { Invoice, InvoiceRow } from '../types';

/**
 * A head or a row that was sent without an answer may be at the back office all the same: until that is known it is
 * treated as if it were.
 */
export const isInDoubt = ({ synced, sent }: Pick<Invoice | InvoiceRow, 'synced' | 'sent'>): boolean =>
  !synced && !!sent;

export const mayBeStored = (record: Pick<Invoice | InvoiceRow, 'synced' | 'sent'>): boolean =>
  record.synced || isInDoubt(record);
