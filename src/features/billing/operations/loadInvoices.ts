import { fetchData } from '@/core/api/fetchData';
import { addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import type { TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { compareWithList } from '@/features/invoice/rules/compareWithList';
import { rowsByInvoice } from '@/features/invoice/rules/mergeRows';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { isSubmissionWaiting, selectSumSettings } from '@/features/invoice/selectors';
import type { LoadedAgainst } from '@/features/invoice/stateTypes';
import type { InvoiceFeature, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { freshBills } from './freshBills';
import { handleClosedElsewhere, noteWhetherOver } from './serverCopies';

interface OpenInvoices {
  invoices: ServerInvoice[];
  invoiceRows: InvoiceRow[];
}

/** An answer that never comes must not keep all later loads waiting. */
const TIME_LIMIT = 120_000;

/** Until a list has come, the till doesn't know what others did while it was offline. */
const RETRY_AFTER = 30_000;

const loads = perStore(() => ({ inFlight: 0, isWanted: false, retry: null as TimerId | null }));

const loadAgain = (): ThunkAction => (dispatch) => {
  dispatch(loadInvoices()).catch((error) => addPosLog(`Loading the open invoices again failed: ${error}`));
};

const billsOf = ({ invoices, invoiceRows }: RootState) => ({
  headers: invoices.headers,
  rows: invoiceRows,
  endedElsewhere: invoices.endedElsewhere,
});

/** The sum is the till's own: the back office may not know its local tax. */
function withSums({ invoices, invoiceRows }: OpenInvoices, state: RootState): ServerInvoice[] {
  const settings = selectSumSettings(state);
  const rows = rowsByInvoice(invoiceRows);
  return invoices.map((invoice) => {
    const { invoiceSum } = getInvoiceSums(rows.get(invoice.invoiceNo) ?? [], settings, invoice);
    return { ...invoice, invoiceSum };
  });
}

/** Whoever looks at a bill that leaves has to hear why. */
const watchedOf = ({ leave }: LoadedAgainst): number[] => {
  const { openInvoiceNo } = activeInvoice();
  return openInvoiceNo !== null && leave.has(openInvoiceNo) ? [openInvoiceNo] : [];
};

const load = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const counts = loads();
  counts.isWanted = false;
  counts.inFlight += 1;
  systemClock.clearTimeout(counts.retry);
  const before = billsOf(getState());
  const fresh = freshBills();
  const otherLoadsInFlight = () => counts.inFlight > 1;
  dispatch({ type: 'Invoice/LOAD_REQUEST' });
  try {
    const open = await new PromiseTimeout(fetchData<OpenInvoices>('Invoices'), TIME_LIMIT).promise;
    const state = getState();
    const against = compareWithList(open.invoices, before, {
      ...billsOf(state),
      endedHere: state.invoices.endedHere,
      isOnItsWay: (invoiceNo) => isSubmissionWaiting(state, invoiceNo),
    });
    for (const invoiceNo of [...against.over, ...watchedOf(against)]) dispatch(handleClosedElsewhere(invoiceNo));
    dispatch({
      type: 'Invoice/LOAD_WITH_ROWS_SUCCESS',
      invoices: withSums(open, state),
      rows: open.invoiceRows,
      against,
      otherLoadsInFlight: otherLoadsInFlight(),
    });
    for (const { invoiceNo } of open.invoices) {
      if (against.keep.has(invoiceNo)) continue;
      fresh.add(invoiceNo);
      dispatch(noteWhetherOver(invoiceNo, false, before.headers.get(invoiceNo)));
    }
  } catch (error) {
    dispatch({ type: 'Invoice/LOAD_FAIL', error, otherLoadsInFlight: otherLoadsInFlight() });
    if (getState().offline.online) counts.retry = systemClock.setTimeout(() => dispatch(loadAgain()), RETRY_AFTER);
    throw error;
  } finally {
    counts.inFlight -= 1;
    if (counts.inFlight === 0 && counts.isWanted) dispatch(loadAgain());
  }
};

/** Fetches all open bills. Asked for while a load runs, it runs once more after it, unless `force` lets it run beside. */
export const loadInvoices =
  (force = false): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (loads().inFlight > 0 && !force) loads().isWanted = true;
    else await dispatch(load());
  };

export const loadInvoiceFeatures =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({ type: 'InvoiceFeatures/LOAD_REQUEST' });
    try {
      const data = await fetchData<InvoiceFeature[]>('InvoiceFeatures', { maxRowVer });
      dispatch({ type: 'InvoiceFeatures/LOAD_SUCCESS', data });
    } catch (error) {
      dispatch({ type: 'InvoiceFeatures/LOAD_FAIL', error: 'error' });
      throw error;
    }
  };
