import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { mergeInvoices } from '@/features/invoice/regrouping/operations/mergeInvoices';
import { findMergeReservationConflict } from '@/features/invoice/rules/reservation';
import { selectInvoice } from '@/features/invoice/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { selectIsPaused } from '../selectors';

/** Makes the bills one and gives its number; nothing when they have to stay as they are. */
export const mergeSelected =
  (invoiceNos: readonly number[]): ThunkAction<Promise<number | undefined>> =>
  async (dispatch, getState) => {
    const state = getState();
    const waiter = selectActiveWaiter(state);
    if (!waiter || invoiceNos.length === 0) return undefined;
    if (selectIsPaused(state)) {
      showToaster('labels.posPause.invoicesBlocked', { type: 'error' });
      return undefined;
    }
    const bills = invoiceNos.flatMap((invoiceNo) => selectInvoice(state, invoiceNo) ?? []);
    if (findMergeReservationConflict(bills).length > 1) {
      showToaster('labels.openInvoices.mergeReservationConflict', { type: 'error' });
      return undefined;
    }
    await dispatch(mergeInvoices(invoiceNos, waiter.vxUserId)).catch((error) =>
      addPosErrorLog(`Error merging invoices: ${error}`),
    );
    return Math.min(...invoiceNos);
  };
