import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk, editInvoiceRowsBulk } from '@/features/invoice/actions';
import { withNewIds } from '@/features/invoice/rules/families';
import { isPrinted } from '@/features/invoice/rules/rowStatus';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { guestsOf, shareRow } from '../rules/shares';
import { changeRow, presentRow } from './changeRow';

const logOf = (
  { invoiceNo, quantity, productId, addedTime, rowStatus }: InvoiceRow,
  guests: number,
  vxUserId: number,
) =>
  composeLog(PosAction.rowSplit, {
    invoice: invoiceNo,
    quantity,
    actionSum: quantity / guests,
    productId,
    vxUserId,
    description: 'Split invoice row',
    rowAdded: addedTime,
    preReceiptPrinted: isPrinted(rowStatus),
  });

/** Shares a row equally among guests. */
export const splitInvoiceRow =
  (
    key: Pick<InvoiceRow, 'invoiceNo' | 'rowId'>,
    clientIds: readonly number[],
    { vxUserId = 0 }: { vxUserId?: number },
  ): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const row = presentRow(state, key);
    if (!row || clientIds.length === 0) return;
    const { own, others } = guestsOf(row, clientIds);
    if (others.length === 0) {
      if (own !== row.clientId) dispatch(changeRow(row, { clientId: own }));
      return;
    }
    const { invoiceNo } = row;
    const { changes, copies } = shareRow(row, clientIds, selectInvoiceRows(state, invoiceNo));
    const rows = copies.flatMap((copy) => withNewIds(copy, dispatch(takeRowIds(copy.length))));
    dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
    const added = rows.map((each) => ({ ...each, vxUserId }));
    dispatch(addRowsBulk(added, invoiceNo, { revokeLastRow: false, addLogs: true, calculateDiscounts: true }));
    dispatch(addLog(logOf(row, clientIds.length, vxUserId)));
  };
