import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { mergeInvoices } from '@/features/billing/regrouping/operations/mergeInvoices';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** Makes the bills one and gives the number of the one to go on with; nothing when they have to stay as they are. */
export const mergeSelected =
  (invoiceNos: readonly number[]): ThunkAction<Promise<number | undefined>> =>
  async (dispatch, getState) => {
    const waiter = selectActiveWaiter(getState());
    if (!waiter || invoiceNos.length === 0) return undefined;
    try {
      return await dispatch(mergeInvoices(invoiceNos, waiter.vxUserId));
    } catch (error) {
      void addPosErrorLog(`Error merging invoices: ${error}`);
      return Math.min(...invoiceNos);
    }
  };
