import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { endSumCalculation } from '@/features/invoice/activeInvoiceStore';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';

/** Has the till heard of any row of the bill? One that was taken off since counts, too. */
export const knowsRows = ({ invoiceRows }: RootState, invoiceNo: number): boolean =>
  invoiceRows.list.has(invoiceNo) || !!invoiceRows.deletedRows[invoiceNo];

/** Writes the sum of a bill's rows into its head. One whose rows aren't here keeps the back office's sum. */
export const recalculateInvoiceSum =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const rows = selectInvoiceRows(state, invoiceNo);
    const header = selectInvoice(state, invoiceNo);
    const hasRowsElsewhere =
      !knowsRows(state, invoiceNo) && !!header?.invoiceSum && !header.own.isEdited && header.own.synced;
    if (hasRowsElsewhere || header?.closed) {
      endSumCalculation();
      return;
    }
    const { invoiceSum } = getInvoiceSums(rows, selectSumSettings(state));
    dispatch({ type: 'Invoice/RECALCULATE_SUM', invoiceNo, invoiceSum });
  };

/** Asks for the sum of a bill that isn't closed. */
export const handleCalculateInvoiceSum = (invoiceNo: number) =>
  ({ type: 'Invoice/TRIGGER_INVOICE_SUM_CALCULATION', invoiceNo }) as const;
