import { dequal } from 'dequal/lite';
import type { AnyAction } from '@/core/store/actions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { systemClock } from '@/core/utils/clock';
import { isLater } from '@/core/utils/timeStamps';
import { submitInvoiceDispatch } from '@/features/invoice/actions';
import { isOnScreen } from '@/features/invoice/activeInvoiceStore';
import { isKeptPrice } from '@/features/invoice/rules/keptAs';
import { isDirty, isPriceFixed, pricesTheirRows } from '@/features/invoice/rules/mergeInvoices';
import { isSubmissionWaiting, selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { isChargeStale } from '../serviceCharge/operations/calculateServiceCharge';
import { runWaitingDiscounts } from './discountRuns';
import { lookAtBill } from './lookAtBill';
import { handleClosedElsewhere } from './serverCopies';

/** The bills of which the back office has just told something. */
export function billsIn(action: AnyAction): readonly number[] {
  switch (action.type) {
    case 'Invoice/LOAD_WITH_ROWS_SUCCESS':
      return action.invoices.map(({ invoiceNo }) => invoiceNo);
    case 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API':
    case 'Socket/OPEN_INVOICE':
    case 'Socket/GOT_INVOICE':
      return [action.payload.invoiceNo];
    case 'Socket/GOT_INVOICE_ROW':
    case 'Socket/DELETE_INVOICE_ROW':
      return [...new Set(action.payload.map(({ invoiceNo }) => invoiceNo))];
    default:
      return [];
  }
}

/** What discounts and the service charge are worked out from, beside the prices. */
const basisOf = (row: InvoiceRow) => [
  row.quantity,
  row.clientId,
  row.discountEnabled,
  // Given there, though the price that holds may be the one from here.
  row.manualDiscounts ?? [],
  row.editableDiscountValue,
];

const isPricedAs = (there: InvoiceRow, here: InvoiceRow): boolean =>
  isKeptPrice(there.plannedPrice, here.plannedPrice) &&
  isKeptPrice(there.discountPrice, here.discountPrice) &&
  dequal(basisOf(there), basisOf(here));

/**
 * The rows of which something new is heard. The back office may repeat what is known here, and in words of its own. If that
 * had the bill priced anew, a guest who has just paid a part might owe more: this till may charge for the service, and the
 * one that took the order not.
 */
function rowsWithNews(rows: readonly InvoiceRow[], before: readonly InvoiceRow[]): readonly InvoiceRow[] {
  if (rows === before) return [];
  const known = new Map(before.map((row) => [row.rowId, row]));
  return rows.filter((row) => {
    const earlier = known.get(row.rowId);
    return row !== earlier && !(earlier && isPricedAs(row, earlier));
  });
}

/**
 * Another till priced them before the discounts from here had arrived, and that is heard of only now. What was priced there
 * since then is right: the waiter there may be ordering what nobody else has heard of, and the service charge on the bill
 * may already stand for that.
 */
const areLate = (news: readonly InvoiceRow[], { own }: Invoice): boolean =>
  news.some(({ lastUpdateTime }) => Date.parse(lastUpdateTime) < own.confirmedAt);

/** When a dish was taken off nobody says: this till may have charged the service of it since. */
const leavesStaleCharge = ({ type }: AnyAction, { invoiceNo, own }: Invoice, state: RootState): boolean =>
  type === 'Socket/DELETE_INVOICE_ROW' && own.confirmedAt > 0 && isChargeStale(state, invoiceNo);

/** The discounts of the other till, if it has given any, come right behind its rows. */
const WAIT_FOR_HEAD = 5000;

/** What the back office holds may be older than what this till noted when it merged two changes. */
const isUnchangedSince =
  ({ invoiceNo, lastUpdateTime }: Invoice) =>
  (state: RootState): boolean =>
    !isLater(selectInvoice(state, invoiceNo)?.lastUpdateTime, lastUpdateTime);

const priceLater =
  (invoiceNo: number, isWanted: (state: RootState, invoiceNo: number) => boolean): ThunkAction =>
  (dispatch, getState) => {
    const mayBePriced = () => {
      const invoice = selectInvoice(getState(), invoiceNo);
      return !!invoice && !isDirty(invoice) && !isPriceFixed(invoice) && isWanted(getState(), invoiceNo);
    };
    const price = () => {
      if (!mayBePriced()) return;
      dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { awaitsPricing: true } });
      dispatch(runWaitingDiscounts(invoiceNo));
      const priced = selectInvoice(getState(), invoiceNo);
      if (priced && isDirty(priced)) dispatch(submitInvoiceDispatch(invoiceNo));
    };
    systemClock.setTimeout(() => {
      // More may have been changed there, of which no word has come yet: sent without it, the rows would undo that. Where
      // nobody answers now the bill is looked at before it is sent.
      if (!mayBePriced()) return;
      dispatch(lookAtBill(invoiceNo)).then(({ isClosedThere }) => {
        if (isClosedThere) dispatch(handleClosedElsewhere(invoiceNo));
        else price();
      }, price);
    }, WAIT_FOR_HEAD);
  };

/** Prices the bills on which discounts of this till have met those of another, or its rows. */
export const priceMerged =
  (action: AnyAction, before: RootState): ThunkAction =>
  (dispatch, getState) => {
    for (const invoiceNo of billsIn(action)) {
      const merged = selectInvoice(getState(), invoiceNo);
      const rows = selectInvoiceRows(getState(), invoiceNo);
      const rowsBefore = selectInvoiceRows(before, invoiceNo);
      const news = rowsWithNews(rows, rowsBefore);
      const hasNews = news.length > 0 || rows.length < rowsBefore.length;
      if (hasNews && merged && pricesTheirRows(merged)) {
        dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { awaitsPricing: true } });
      }
      const invoice = selectInvoice(getState(), invoiceNo);
      if (invoice && !isDirty(invoice)) {
        if (areLate(news, invoice)) dispatch(priceLater(invoiceNo, isUnchangedSince(invoice)));
        if (leavesStaleCharge(action, invoice, getState())) dispatch(priceLater(invoiceNo, isChargeStale));
      }
      if (!invoice?.own.awaitsPricing) continue;
      dispatch(runWaitingDiscounts(invoiceNo));
      // Whoever has asked for the copy sends the bill next, and so does the waiter who has it open.
      const isInHand = action.type === 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API';
      const isSentAnyhow = isInHand || isOnScreen(invoiceNo);
      if (!isSentAnyhow && !isSubmissionWaiting(getState(), invoiceNo)) dispatch(submitInvoiceDispatch(invoiceNo));
    }
  };
