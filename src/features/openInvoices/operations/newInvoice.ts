import { PredefinedDineModeId } from '@/core/constants/enums';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/invoice/operations/addInvoice';
import type { Place } from '@/features/invoice/regrouping/operations/moveInvoice';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** Begins a bill of the waiter's own and gives its number; nothing when none can begin now, which the user has been told. */
export const newInvoice =
  ({ tableId, tableName, dineMode }: Place): ThunkAction<Promise<number | undefined>> =>
  async (dispatch, getState) => {
    const waiter = selectActiveWaiter(getState());
    if (!waiter) return undefined;
    const table = tableId === null ? null : (tableName ?? null);
    try {
      return await dispatch(addInvoice(table, waiter.vxUserId, dineMode ?? PredefinedDineModeId.dineIn));
    } catch (error) {
      console.error('Error creating invoice', error);
      void addPosLog(`Error creating invoice: ${error}`);
      return undefined;
    }
  };
