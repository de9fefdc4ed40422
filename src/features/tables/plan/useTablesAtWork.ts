/*
 * Gathers the bills from the plan's context into one entry for each table: how many there are,
 * whether a temporary bill was printed for at least one, and which changed last. The rows needed
 * for the second come from the store, and the map is built anew only when bills or rows change.
 */
import { useContext, useMemo } from 'react';
import { useSelector } from '@/core/store/hooks';
import { tempBillPrinted } from '@/features/invoice/rules/rows';
import type { Invoice } from '@/features/invoice/types';
import { TablePlanContext } from '../tablePlanContext';

export interface TableAtWork {
  count: number;
  /** Its guests have a bill to look through. */
  isTempBillPrinted: boolean;
  lastChanged: Invoice;
}

/** The tables with guests, by their names. */
export function useTablesAtWork(): ReadonlyMap<string, TableAtWork> {
  const { invoices } = useContext(TablePlanContext);
  const rows = useSelector((state) => state.invoiceRows.list);
  return useMemo(() => {
    const tables = new Map<string, TableAtWork>();
    for (const invoice of invoices) {
      // The plan looks entries up by the tableName of a shape, so the tableId of a bill has to
      // hold the same text.
      if (!invoice.tableId) continue;
      const before = tables.get(invoice.tableId);
      // On equal times the bill that came first in the list stays.
      const isLater = !before || invoice.lastUpdateTime > before.lastChanged.lastUpdateTime;
      tables.set(invoice.tableId, {
        count: (before?.count ?? 0) + 1,
        isTempBillPrinted: !!before?.isTempBillPrinted || tempBillPrinted(rows.get(invoice.invoiceNo)),
        lastChanged: isLater ? invoice : before.lastChanged,
      });
    }
    return tables;
  }, [invoices, rows]);
}
