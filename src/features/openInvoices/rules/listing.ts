import { compare } from '@/core/utils/lists';
import type { Invoice } from '@/features/invoice/types';
import type { ListPreferences } from '../types';

/** Whose bills are listed. */
export const ShowVxUsersInvoicesFilter = { All: 0, OnlyVxUserInvoices: 1, OnlyOtherUsersInvoices: 2 } as const;
export type ShowVxUsersInvoicesFilter = (typeof ShowVxUsersInvoicesFilter)[keyof typeof ShowVxUsersInvoicesFilter];

/** Who looks at the bills, and how much they may see. */
export interface Viewer {
  vxUserId: number;
  /** Logged in as a manager: every open bill. */
  isManager: boolean;
  /** What others have shared, too. */
  seesShared: boolean;
}

function passesFilter(isOwn: boolean, filter: ListPreferences['showVxUsersInvoicesFilter']): boolean {
  if (filter === ShowVxUsersInvoicesFilter.OnlyVxUserInvoices) return isOwn;
  return filter !== ShowVxUsersInvoicesFilter.OnlyOtherUsersInvoices || !isOwn;
}

function maySee({ vxUserId, creatorId, isShared }: Invoice, viewer: Viewer): boolean {
  const hasShared = isShared !== null && isShared !== undefined;
  return vxUserId === viewer.vxUserId || (hasShared && (viewer.seesShared || creatorId === viewer.vxUserId));
}

/** Those of the open bills that somebody may see, by the time when they were opened. */
export function listedInvoices(
  invoices: readonly Invoice[],
  viewer: Viewer,
  { invoicesSortDirection, showVxUsersInvoicesFilter }: ListPreferences,
): Invoice[] {
  const isListed = (invoice: Invoice): boolean =>
    viewer.isManager ||
    (maySee(invoice, viewer) && passesFilter(invoice.vxUserId === viewer.vxUserId, showVxUsersInvoicesFilter));
  const direction = invoicesSortDirection === 'asc' ? 1 : -1;
  return invoices
    .filter(isListed)
    .sort((a, b) => direction * compare(a.opened ?? '', b.opened ?? '') || a.invoiceNo - b.invoiceNo);
}
