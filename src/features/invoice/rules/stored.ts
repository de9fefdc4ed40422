import type { Invoice, InvoiceRow } from '../types';
import { marked } from './marks';

type Sent = Pick<Invoice, 'own'> | Pick<InvoiceRow, 'own'>;

/**
 * A head or a row that was sent without an answer may be at the back office all the same: until that is known it is
 * treated as if it were.
 */
export const isInDoubt = ({ own }: Sent): boolean => !own.synced && !!own.sent;

/** On its way when the page died, it may never have arrived, so it counts as changed again. */
export const unsentAgain = <R extends Invoice | InvoiceRow>(record: R): R =>
  record.own.fetching ? marked(record, { fetching: false, isEdited: true } as Partial<R['own']>) : record;

export const mayBeStored = (record: Sent): boolean => record.own.synced || isInDoubt(record);

/** The till has the bill, which hasn't ended, neither here nor at another till. */
export const takesPayments = (held: Invoice | undefined): held is Invoice =>
  !!held && !held.closed && !held.own.isOverThere;

/** Another till has closed the bill: its guest has paid there, and it takes nothing more. */
export const isEndedElsewhere = ({ own, closed, canceled }: Pick<Invoice, 'own' | 'closed' | 'canceled'>): boolean =>
  own.isOverThere && !closed && !canceled;
