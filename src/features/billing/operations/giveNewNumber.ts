import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { OfflineEffect, QueuedAction } from '@/core/outbox/types';
import { service } from '@/core/services';
import { perStore } from '@/core/store/holder';
import { withFields } from '@/core/store/reducer';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { incrementInvoiceCounter, loadInitialCounters } from '@/features/counters/operations/invoiceNumbers';
import { takePaymentId, takeRowIds } from '@/features/counters/operations/rowIds';
import { activeInvoice, isOnScreen, moveServiceChargeHalt } from '@/features/invoice/activeInvoiceStore';
import { renumberedBody, renumberedNote } from '@/features/invoice/rules/newNumbers';
import { isReservationLinked } from '@/features/invoice/rules/reservation';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { NewNumbers } from '@/features/invoice/stateTypes';
import type { Invoice, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { openCharge } from '@/features/paymentTypes/waysOfPaying';
import { freeInvoiceNo } from './addInvoice';
import { deleteInvoice, updateInvoicesToOpen } from './changeInvoice';

declare module '@/core/services' {
  interface OptionalServices {
    /** Something about the bill on the screen is being asked or paid: its page goes on with the number that it has. */
    isInvoicePageBusy: () => boolean;
    /** The bill on the screen has another number. */
    showInvoiceAs: (invoiceNo: number) => void;
  }
}

/** Its sending, its money or its page would go on with the number that it had. */
function isInHand(state: RootState, { invoiceNo, own }: Invoice): boolean {
  const isClosing = activeInvoice().closingInvoiceNo === invoiceNo;
  // Nobody may look at the bill for which money is asked or given back, and an earlier payment of another one may come first.
  const isCharged = askingForMoney().isRunning() || openCharge(state, invoiceNo) !== null;
  // By its number the back office says whether it has accepted the order for this bill.
  if (own.fetching || own.awaitsOrder || isClosing || isCharged) return true;
  return isOnScreen(invoiceNo) && !!service('isInvoicePageBusy')?.();
}

function followedEffect(effect: OfflineEffect, numbers: NewNumbers): OfflineEffect {
  if ('invoiceSubmit' in effect) {
    return effect.invoiceNo === numbers.invoiceNo ? { ...effect, invoiceNo: numbers.newInvoiceNo } : effect;
  }
  if (!('url' in effect)) return effect;
  const body = renumberedBody(effect.body, numbers);
  return body === effect.body ? effect : { ...effect, body };
}

/** What waits in the outbox means this bill, and not the one whose number it had; so does what its answer sets off here. */
const followInOutbox =
  (numbers: NewNumbers): ThunkAction =>
  (dispatch, getState) => {
    for (const entry of getState().offline.outbox) {
      const { offline, transaction: transactionId } = entry.meta;
      const { commit, rollback } = offline;
      const followed = withFields(offline, {
        effect: followedEffect(offline.effect, numbers),
        ...(commit && { commit: renumberedNote(commit, numbers) }),
        ...(rollback && { rollback: renumberedNote(rollback, numbers) }),
      });
      if (followed === offline) continue;
      const action = { ...entry, meta: { ...entry.meta, offline: followed } } as QueuedAction;
      dispatch({
        type: 'Support/EDIT_ITEM_IN_QUEUE',
        meta: { offline: { effect: { transactionId, action } } },
      });
    }
  };

const takeNumbers =
  ({ invoiceNo, payments }: Invoice, rows: readonly InvoiceRow[]): ThunkAction<NewNumbers> =>
  (dispatch, getState) => {
    const newInvoiceNo = freeInvoiceNo(getState());
    dispatch(incrementInvoiceCounter());
    const firstRowId = dispatch(takeRowIds(rows.length));
    return {
      invoiceNo,
      newInvoiceNo,
      rowIds: new Map(rows.map(({ rowId }, at) => [rowId, firstRowId + at])),
      paymentIds: new Map(payments.map(({ rowId }) => [rowId, dispatch(takePaymentId())])),
    };
  };

const LONG_TOAST = 30_000;

/** The kitchen and the shifts have what they know of the sale; only its numbers are new. */
const renumber =
  (header: Invoice, rows: readonly InvoiceRow[]): ThunkAction<number> =>
  (dispatch, getState) => {
    const numbers = dispatch(takeNumbers(header, rows));
    const { invoiceNo: from, newInvoiceNo: to } = numbers;
    if (isOnScreen(from)) service('showInvoiceAs')?.(to);
    moveServiceChargeHalt(from, to);
    dispatch({ type: 'Invoice/RENUMBER', ...numbers });
    dispatch(followInOutbox(numbers));
    const invoicesToOpen = getState().session.invoicesToOpen.map((each) => (each === from ? to : each));
    dispatch(updateInvoicesToOpen({ invoicesToOpen }));
    const description = `Invoice ${from} is now ${to}: the back office has another one under that number`;
    void addPosLog(description);
    dispatch(addLog(composeLog(PosAction.invoiceRepairing, { description, invoice: to, quantity: from })));
    showToaster('labels.invoice.invoiceRenumbered', {
      type: 'warning',
      duration: LONG_TOAST,
      i18nOptions: { from, to },
    });
    return to;
  };

const isEmpty = (header: Invoice, rows: readonly InvoiceRow[]): boolean =>
  rows.length === 0 && header.payments.length === 0 && !isReservationLinked(header) && !isOnScreen(header.invoiceNo);

const part =
  (invoiceNo: number, other: ServerInvoice): ThunkAction<Promise<number | undefined>> =>
  async (dispatch, getState) => {
    await dispatch(loadInitialCounters()).catch((error) =>
      addPosErrorLog(`New numbers without the counters: ${error}`),
    );
    const header = selectInvoice(getState(), invoiceNo);
    if (!header || header.own.synced) return undefined;
    if (isInHand(getState(), header)) throw new Error(`Invoice ${invoiceNo} keeps its number as long as it is in hand`);
    dispatch({ type: 'Counters/GO_BEHIND', invoices: [other], rows: other.invoiceRows ?? [] });
    const rows = selectInvoiceRows(getState(), invoiceNo);
    if (isEmpty(header, rows)) dispatch(deleteInvoice(header));
    const to = isEmpty(header, rows) ? undefined : dispatch(renumber(header, rows));
    dispatch(service('loadInvoices')()).catch((error) => addPosErrorLog(`Invoice ${invoiceNo} comes later: ${error}`));
    return to;
  };

const parting = perStore(() => new Map<number, Promise<number | undefined>>());

/**
 * The back office has another sale under the number of a bill that was never sent: a till that was replaced by another
 * device goes on selling, and one whose disk took nothing for a while has forgotten what it gave out. Merged, two guests
 * would have one bill, so this one goes on under new numbers. Gives the bill's; nothing when there is no such bill any
 * more. Rejects while somebody has the bill in hand.
 */
export const giveNewNumber =
  (invoiceNo: number, other: ServerInvoice): ThunkAction<Promise<number | undefined>> =>
  (dispatch) => {
    const running = parting();
    const run = running.get(invoiceNo) ?? dispatch(part(invoiceNo, other)).finally(() => running.delete(invoiceNo));
    running.set(invoiceNo, run);
    return run;
  };
