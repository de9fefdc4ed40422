import { useContext, useMemo } from 'react';
import { TablePlanContext } from '../tablePlanContext';

/** How many of the bills are at each table, and out of the house in each way. */
export function useTableCounts() {
  const { invoices } = useContext(TablePlanContext);
  return useMemo(() => {
    const byTable = new Map<string, number>();
    const byDineMode = new Map<number, number>();
    for (const { tableId, invoiceDineMode } of invoices) {
      if (tableId) byTable.set(tableId, (byTable.get(tableId) ?? 0) + 1);
      byDineMode.set(invoiceDineMode, (byDineMode.get(invoiceDineMode) ?? 0) + 1);
    }
    return { byTable, byDineMode };
  }, [invoices]);
}
