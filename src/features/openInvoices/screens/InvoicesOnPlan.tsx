/*
 * Shows the floor plan and decides what a press on a table does. The accessible bills and the
 * press handler reach the plan through a context, and a press looks up the bills of that table
 * among them. Depending on how many there are, it begins a bill, opens the only one, or puts up a
 * dialog to choose from.
 */
import { useState } from 'react';
import { store } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { findInvoicesForTable } from '@/features/invoice/rules/tableInvoices';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import { FloorPlanTabs } from '@/features/tables/plan/FloorPlanTabs';
import type { TableChoice } from '@/features/tables/tablePlanContext';
import { TablePlanContext } from '@/features/tables/tablePlanContext';
import { useOpenInvoicesPage } from '../pageContext';
import { isInvoiceUnavailable } from '../rules/availability';
import { TableOpenBillsModal } from '../TableOpenBillsModal';
import { useOpenInvoicesList } from '../useOpenInvoicesList';

const isInvoiceTable = (): boolean => false;

/** The rooms with their guests. A press leads to the bill of a table, or begins one. */
export function InvoicesOnPlan({ createNewInvoice }: { createNewInvoice: (table: TableChoice) => void }) {
  const { openInvoice } = useOpenInvoicesPage();
  const { accessibleInvoices: invoices } = useOpenInvoicesList();
  // Null means no choice is pending; a list is set only when a table has at least two bills.
  const [tableInvoices, setTableInvoices] = useState<readonly number[] | null>(null);

  const onTablePress = (table: TableChoice): void => {
    const [invoice, ...others] = findInvoicesForTable(table, invoices);
    // The order matters: a pause blocks even a new bill, and availability is tested only for a
    // single bill. The state is read from the store at the moment of the press, so a pause begun
    // since the last render counts.
    if (isOwnPosPaused(store.getState())) showToaster('labels.posPause.invoicesBlocked', { type: 'error' });
    else if (!invoice) createNewInvoice(table);
    else if (others.length > 0) setTableInvoices([invoice, ...others].map(({ invoiceNo }) => invoiceNo));
    else if (!isInvoiceUnavailable(invoice, selectCashpointId(store.getState()))) openInvoice(invoice.invoiceNo);
    else {
      const i18nOptions = { table: table.tableName ?? '' };
      showToaster('labels.openInvoices.invoiceOpenInPOS', { type: 'error', i18nOptions });
    }
  };
  return (
    <TablePlanContext value={{ invoices, isInvoiceTable, onTablePress }}>
      <FloorPlanTabs />
      <TableOpenBillsModal invoiceNos={tableInvoices} onClose={() => setTableInvoices(null)} />
    </TablePlanContext>
  );
}
