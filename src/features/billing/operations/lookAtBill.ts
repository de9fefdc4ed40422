import type { ThunkAction } from '@/core/store/thunk';
import type { FoundInvoice } from '@/features/invoice/operations/readInvoice';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import { freshBills } from './freshBills';
import { noteWhetherOver } from './serverCopies';
import { handleCalculateInvoiceSum } from './sums';

/** Takes in how the back office has the bill, under what was changed here. Rejects when it can't be asked. */
export const lookAtBill =
  (invoiceNo: number): ThunkAction<Promise<FoundInvoice | null>> =>
  async (dispatch, getState) => {
    const asked = selectInvoice(getState(), invoiceNo);
    const rowsBefore = getState().invoiceRows;
    const fresh = freshBills();
    const found = await findInvoice(invoiceNo);
    fresh.add(invoiceNo);
    const header = selectInvoice(getState(), invoiceNo);
    if (!header) return found;
    if (found && !found.isOpen && header.canceled) {
      dispatch({ type: 'Socket/DELETE_INVOICE', payload: { invoiceNo } });
    } else if (found) {
      // Of a closed bill only its rows matter: whether it may still be changed is for the back office to say.
      const payload = found.isOpen ? found.invoice : { invoiceNo, invoiceRows: found.invoice.invoiceRows };
      dispatch({ type: 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API', payload, rowsBefore });
      dispatch(noteWhetherOver(invoiceNo, !found.isOpen && !header.closed, asked));
      dispatch(handleCalculateInvoiceSum(invoiceNo));
    } else if (!header.own.synced) {
      dispatch({ type: 'Invoice/NOT_STORED', invoiceNo });
    }
    return found;
  };
