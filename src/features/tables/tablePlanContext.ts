import { createContext } from 'react';
import type { Place } from '@/features/billing/regrouping/operations/moveInvoice';
import type { Invoice } from '@/features/invoice/types';

/** Where guests shall sit, or how they take their order. */
export interface TableChoice extends Place {
  /** The prices of the chosen way to eat. */
  salePriceGid?: number | null;
}

/** What a plan or a list of the tables asks of the screen that shows it. */
interface TablePlan {
  /** Counted on their tables. */
  invoices: readonly Invoice[];
  /** The table stands out. */
  isInvoiceTable: (table: TableChoice) => boolean;
  onTablePress: (table: TableChoice) => void;
}

export const TablePlanContext = createContext<TablePlan>({
  invoices: [],
  isInvoiceTable: () => false,
  onTablePress: () => {},
});
