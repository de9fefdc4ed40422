import { messageOf } from '@/core/api/errors';
import { CREDIT_BILL } from '@/core/constants/codes';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceContent } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { addOwedInvoice } from '../../operations/addInvoice';
import { changeInvoice } from '../../operations/changeInvoice';
import { submitInvoice } from '../../operations/submitInvoice';
import type { ClosedRow, CreditChoice } from '../rules/creditRows';
import { creditRows } from '../rules/creditRows';

/** Writes money that has gone back to the guest already onto the credit invoice. Whoever gave it back tells if that fails. */
export type BookRefund = (creditInvoiceNo: number) => ThunkAction<Promise<unknown>>;

/** One that can't be written down must not keep the others from it. */
const bookRefunds =
  (invoiceNo: number, refunds: readonly BookRefund[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    for (const result of await Promise.allSettled(refunds.map((book) => dispatch(book(invoiceNo))))) {
      if (result.status === 'fulfilled') continue;
      const what = `Failed to create reverse payment for credit invoice ${invoiceNo}`;
      void addPosErrorLog(`${what}: ${messageOf(result.reason)}`);
    }
  };

/** Makes the bill by which goods of a closed one are given back; gives its number. */
export const createCreditInvoice =
  (
    credited: InvoiceContent,
    closedRows: readonly ClosedRow[],
    choices: readonly CreditChoice[],
    refunds: readonly BookRefund[] = [],
  ): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const { clientCardId, transferClientId, clientName } = credited;
    const vxUserId = selectActiveWaiter(getState())?.vxUserId ?? 0;
    const invoiceNo = dispatch(addOwedInvoice(credited.tableId, vxUserId, credited.invoiceDineMode));
    const client = { clientCardId, transferClientId, clientName };
    const head = { ...client, invoiceMode: CREDIT_BILL, invToBeCancel: credited.invoiceNo };
    dispatch(changeInvoice(head, invoiceNo));
    const { products } = getState().products;
    const firstRowId = dispatch(takeRowIds(choices.length));
    const rows = creditRows(choices, closedRows, { invoiceNo, vxUserId, firstRowId, products, now: Date.now() });
    dispatch(addRowsBulk(rows, invoiceNo, {}));
    await dispatch(bookRefunds(invoiceNo, refunds));
    const actionSum = selectInvoice(getState(), invoiceNo)?.invoiceSum;
    const log = { description: 'Credit side invoice', invoice: invoiceNo, quantity: choices.length, actionSum };
    dispatch(addLog(composeLog(PosAction.creditInvoice, log)));
    dispatch(submitInvoice(invoiceNo, false, false));
    return invoiceNo;
  };
