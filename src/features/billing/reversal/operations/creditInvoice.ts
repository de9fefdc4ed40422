import { CREDIT_BILL } from '@/core/constants/codes';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceContent, InvoicePayment } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { wayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { addInvoice } from '../../operations/addInvoice';
import { changeInvoice } from '../../operations/changeInvoice';
import { submitInvoice } from '../../operations/submitInvoice';
import type { ClosedRow, CreditChoice } from '../rules/creditRows';
import { creditRows } from '../rules/creditRows';

/** The money has gone back already: one that can't be written down must not keep the others from it. */
const bookRefunds =
  (invoiceNo: number, refunds: readonly InvoicePayment[]): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    for (const refund of refunds) {
      try {
        const way = wayOfPaying(getState(), refund.paymentType);
        if (!way?.bookRefund) throw new Error('this till has no such payments');
        await dispatch(way.bookRefund(invoiceNo, refund));
      } catch (error) {
        const where = `credit invoice ${invoiceNo} type ${refund.paymentType}`;
        void addPosErrorLog(`Failed to create reverse payment for ${where}: ${error}`);
      }
    }
  };

/** Makes the bill by which goods of a closed one are given back; gives its number. `refunds` went back to cards already. */
export const createCreditInvoice =
  (
    credited: InvoiceContent,
    closedRows: readonly ClosedRow[],
    choices: readonly CreditChoice[],
    refunds: readonly InvoicePayment[] = [],
  ): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const { clientCardId, transferClientId, clientName } = credited;
    const vxUserId = selectActiveWaiter(getState())?.vxUserId ?? 0;
    const invoiceNo = await dispatch(addInvoice(credited.tableId, vxUserId, credited.invoiceDineMode));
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
