import type { Invoice } from '@/features/invoice/types';

type OpenedIn = Pick<Invoice, 'currentlyOpenedInPos'>;

/** Only other cashpoints show the bill. One that this till left open when it crashed is its own. */
export const isInvoiceUnavailable = ({ currentlyOpenedInPos }: OpenedIn, cashpointId: number | undefined): boolean =>
  !!currentlyOpenedInPos && !`,${currentlyOpenedInPos},`.includes(`,${cashpointId},`);

/** The cashpoints that show the bill, as people read a list. */
export const openedInText = ({ currentlyOpenedInPos }: OpenedIn): string =>
  currentlyOpenedInPos.split(',').filter(Boolean).join(', ');
