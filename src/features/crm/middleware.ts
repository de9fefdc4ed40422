import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import { onActions } from '@/core/store/middleware';
import type { ThunkAction } from '@/core/store/thunk';
import { submitInvoiceDispatch } from '@/features/invoice/actions';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { hasUnsent } from '@/features/invoice/rules/mergeInvoices';
import { isSubmissionWaiting, selectInvoice } from '@/features/invoice/selectors';
import { isCompanyRead, readCompany } from './operations/loadInvoiceClient';

/** Bills whose companies are being read. */
const asked = perStore(() => new Set<number>());

/** Reads the company of a bill that was priced without knowing what the company gets, and prices the bill with that. */
const readForPrices =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    const isUnread = !!invoice?.transferClientId && !invoice.clientCardId && !isCompanyRead(invoice);
    if (!isUnread || invoice.closed || !getState().offline.online || asked().has(invoiceNo)) return;
    asked().add(invoiceNo);
    try {
      await dispatch(readCompany(invoice, null));
      const now = selectInvoice(getState(), invoiceNo);
      const isInHand = activeInvoice().openInvoiceNo === invoiceNo || isSubmissionWaiting(getState(), invoiceNo);
      if (now && hasUnsent(now) && !isInHand) dispatch(submitInvoiceDispatch(invoiceNo));
    } catch (error) {
      void addPosErrorLog(`The company of invoice ${invoiceNo} was not read for its prices: ${error}`);
    } finally {
      asked().delete(invoiceNo);
    }
  };

/** In an outage nobody could read them. Bills that were never changed here have their prices from elsewhere. */
const readAfterOutage = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const changedHere = [...getState().invoices.headers.values()].filter(({ own }) => own.edits > 0);
  for (const { invoiceNo } of changedHere) await dispatch(readForPrices(invoiceNo));
};

/** Another till has put a company on a bill, and this one works out what it costs. */
export const companyPricesMiddleware = onActions((action, next, { dispatch, getState }) => {
  const { online } = getState().offline;
  const result = next(action);
  if (action.type === 'Discounts/CALCULATE') void dispatch(readForPrices(action.invoice.invoiceNo));
  const isBack = !online && getState().offline.online;
  if (isBack || action.type === 'persist/REHYDRATE') void dispatch(readAfterOutage());
  return result;
});
