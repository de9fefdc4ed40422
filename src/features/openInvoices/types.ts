import type { ComponentType } from 'react';

/** Whose bills are listed. */
export const ShowVxUsersInvoicesFilter = { All: 0, OnlyVxUserInvoices: 1, OnlyOtherUsersInvoices: 2 } as const;
export type ShowVxUsersInvoicesFilter = (typeof ShowVxUsersInvoicesFilter)[keyof typeof ShowVxUsersInvoicesFilter];

/** How this device lists the open bills, whoever works at it. */
export interface ListPreferences {
  /** By the time when a bill was opened. */
  invoicesSortDirection: 'asc' | 'desc';
  withoutTablePosition: 'first' | 'last';
  showInvoicesStatistics: boolean;
  showVxUsersInvoicesFilter: ShowVxUsersInvoicesFilter;
}

/** The section of the bills without a table. */
export const NO_TABLE = '';

/** A line of a list: the number of a bill, or the table whose bills follow. */
export type ListItem = number | string;

declare module '@/core/services' {
  interface Services {
    /** The shop's own questions about a bill. */
    InvoiceStatisticsModal: ComponentType<{ invoiceNo: number; isEdit: boolean; onClose: () => void }>;
  }
}
