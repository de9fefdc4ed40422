import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoiceAt } from '@/features/billing/operations/addInvoice';
import type { Place } from '@/features/billing/regrouping/operations/moveInvoice';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** Begins a bill of the waiter's own and gives its number; nothing when none can begin now, which the user has been told. */
export const newInvoice =
  (place: Place): ThunkAction<Promise<number | undefined>> =>
  async (dispatch, getState) => {
    const waiter = selectActiveWaiter(getState());
    if (!waiter) return undefined;
    try {
      return await dispatch(addInvoiceAt(place, waiter.vxUserId));
    } catch (error) {
      console.error('Error creating invoice', error);
      void addPosLog(`Error creating invoice: ${error}`);
      return undefined;
    }
  };
