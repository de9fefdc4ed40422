import { emit } from '@/core/hub/socket';
import type { Middleware } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import type { TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { hasUnsent } from '@/features/invoice/rules/mergeInvoices';
import { isSubmissionWaiting, selectInvoice } from '@/features/invoice/selectors';

/** A bill that can't be sent mustn't keep the next one free for everybody. */
const LONGEST_WAIT = 10_000;

/** The hub knows a bill only once the back office has it. */
function shownBill(state: RootState): number | null {
  const { openInvoiceNo } = activeInvoice();
  return selectInvoice(state, openInvoiceNo)?.own.synced ? openInvoiceNo : null;
}

const isOnItsWay = (state: RootState, invoiceNo: number): boolean => {
  const header = selectInvoice(state, invoiceNo);
  return !!header && (hasUnsent(header) || isSubmissionWaiting(state, invoiceNo));
};

/**
 * Tells the others by the hub which bill is open here, so that they leave it alone. It knows one at a time: naming the next
 * one frees the last, which the others would find as it was before its waiter came, unpaid. So its changes go first.
 */
export const shownBillMiddleware: Middleware = (api) => {
  let told: number | null = null;
  let held: number | null = null;
  let timer: TimerId | null = null;

  const tell = (isOverdue = false): void => {
    const state = api.getState();
    if (!state.offline.online) {
      // Whatever was open here is free as soon as the connection is gone.
      told = null;
      return;
    }
    const shown = held ?? shownBill(state);
    if (told && shown !== told && !isOverdue && isOnItsWay(state, told)) {
      timer ??= systemClock.setTimeout(() => tell(true), LONGEST_WAIT);
      return;
    }
    // Also for who has come back to the bill: the next time it is left the wait begins anew.
    systemClock.clearTimeout(timer);
    timer = null;
    if (shown === told) return;
    told = shown;
    if (shown) emit('OpenInvoice', shown);
    else emit('CloseInvoice');
  };

  return onActions((action, next) => {
    const result = next(action);
    if (action.type === 'Invoice/HOLD') held = action.held;
    tell();
    return result;
  })(api);
};
