import type { ShowVxUsersInvoicesFilter } from './rules/listing';

/** How this device lists the open bills, whoever works at it. */
export interface ListPreferences {
  /** By the time when a bill was opened. */
  invoicesSortDirection: 'asc' | 'desc';
  withoutTablePosition: 'first' | 'last';
  showInvoicesStatistics: boolean;
  showVxUsersInvoicesFilter: ShowVxUsersInvoicesFilter;
}

/** A line of a list: the number of a bill, or the table whose bills follow. */
export type ListItem = number | string;
