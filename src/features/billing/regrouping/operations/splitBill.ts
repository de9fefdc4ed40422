import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { isInvoiceCounterAtEnd } from '@/features/counters/selectors';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { printSplittedInvoices } from '@/features/printing/operations/splitBills';
import { selectCurrentUser } from '@/features/waiter/selectors';
import { addInvoice, nextInvoiceNo } from '../../operations/addInvoice';
import { updateInvoicesToOpen } from '../../operations/changeInvoice';
import { runWaitingDiscounts } from '../../operations/discountRuns';
import { markPrinted } from '../../operations/markPrinted';
import { splitInvoiceByRowsV2, updateInvoiceAfterSplit } from './splitInvoice';

export interface Division {
  /** The rows of each new bill, by their ids. */
  parts: readonly (readonly number[])[];
  /** Guests keep their numbers; else each new bill has one guest. */
  byGuest?: boolean;
  /** Each part gets its paper. */
  prints?: boolean;
  /** The part that is opened next; the first one where it has become no bill. */
  open?: number;
}

interface Split extends Division {
  invoiceNo: number;
}

/** What the guests hold in their hands mustn't change any more: its prices are fixed first. */
const prepareForPrint =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    dispatch(runWaitingDiscounts(invoiceNo));
    dispatch(markPrinted(invoiceNo));
    const [invoice, rows] = [selectInvoice(getState(), invoiceNo), selectInvoiceRows(getState(), invoiceNo)];
    const { currentUser } = selectCurrentUser(getState());
    const log = { description: 'Tempbill print' };
    if (invoice) dispatch(addLog(composeInvoiceLog(PosAction.printTempInvoice, invoice, rows, currentUser, log)));
  };

/**
 * Makes several bills of one and gives the number of the one to open. All of it happens at once: a till that dies has
 * done the whole split or nothing. The old bill and the other parts wait to be opened, behind those that wait already.
 */
export const splitBill =
  ({ invoiceNo, parts, byGuest = false, prints = false, open = 0 }: Split): ThunkAction<number> =>
  (dispatch, getState) => {
    const source = selectInvoice(getState(), invoiceNo);
    if (!source) throw new Error(`Invoice ${invoiceNo} is gone`);
    // Another till may have taken rows off since the division was made.
    const present = withoutTakenOff(selectInvoiceRows(getState(), invoiceNo));
    const moving = parts.map((rowIds) => present.filter(({ rowId }) => rowIds.includes(rowId)));
    const count = moving.filter((rows) => rows.length > 0).length;
    if (isInvoiceCounterAtEnd(getState(), count)) {
      showToaster('labels.invCounterEndReached', { type: 'error' });
      throw new Error('Out of invoice numbers');
    }
    if (count === 0) throw new Error('Nothing is left to split off');
    const { vxUserId = 0 } = selectCurrentUser(getState()).currentUser;
    const numbers = moving.map((rows) => {
      if (rows.length === 0) return null;
      const newInvoiceNo = nextInvoiceNo(getState());
      // Its waiter finds all of the table again, also when a manager has split it. A web order's bill may have none.
      void dispatch(addInvoice(source.tableId, source.vxUserId || vxUserId, source.invoiceDineMode));
      dispatch(splitInvoiceByRowsV2(source, rows, newInvoiceNo, byGuest));
      if (prints) dispatch(prepareForPrint(newInvoiceNo));
      return newInvoiceNo;
    });
    const made = numbers.filter((number) => number !== null);
    const movedIds = moving.flat().map(({ rowId }) => rowId);
    dispatch(updateInvoiceAfterSplit(source, movedIds, vxUserId));
    const opened = numbers[open] ?? (made[0] as number);
    const waiting = [invoiceNo, ...made].filter((number) => number !== opened);
    const before = getState().session.invoicesToOpen.filter((number) => !waiting.includes(number));
    dispatch(updateInvoicesToOpen({ invoiceToOpenNext: invoiceNo, invoicesToOpen: [...before, ...waiting] }));
    if (prints) {
      dispatch(printSplittedInvoices(made)).catch((error) => {
        void addPosErrorLog(`The parts of invoice ${invoiceNo} were not printed: ${error}`);
      });
    }
    return opened;
  };
