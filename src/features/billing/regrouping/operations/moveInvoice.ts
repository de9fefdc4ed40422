import { PredefinedDineModeId } from '@/core/constants/enums';
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { changeInvoiceAndCharge } from '../../operations/changeInvoice';

/** Where a bill is to go: a table, no table, or out of the house. */
export interface Place {
  tableId: number | null;
  tableName?: string | null;
  dineMode?: number | null;
}

/** Which record of the audit trail tells of the move; none when the table stays. */
function tableLog(from: string, to: string): { action: number; description: string } | null {
  if (from === to) return null;
  if (!to) return { action: PosAction.tableNumberRemove, description: from };
  if (!from) return { action: PosAction.tableNumberAssign, description: to };
  return { action: PosAction.tableNumberChange, description: `${from} -> ${to}` };
}

/** Moves a bill to another table, or lets its guests eat somewhere else. */
export const editInvoiceTable =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, { tableId, tableName, dineMode }: Place): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    if (!invoice) return;
    const from = invoice.tableId ?? '';
    const to = tableId === null ? '' : (tableName ?? '');
    const mode = dineMode ?? PredefinedDineModeId.dineIn;
    const isOtherMode = mode !== invoice.invoiceDineMode;
    const isMoved = mode === PredefinedDineModeId.dineIn && from !== to;
    if (!isMoved && !(isOtherMode && typeof dineMode === 'number')) return;
    // A dine mode that is set anew brings back the service charges that were taken off by hand.
    const fields = isOtherMode ? { invoiceDineMode: mode } : {};
    dispatch(changeInvoiceAndCharge({ tableId: to || null, ...fields }, invoiceNo));
    const log = tableLog(from, to);
    if (!log) return;
    const { action, description } = log;
    const vxUserId = selectActiveWaiter(state)?.vxUserId;
    dispatch(addLog(composeLog(action, { invoice: invoiceNo, description, vxUserId })));
  };
