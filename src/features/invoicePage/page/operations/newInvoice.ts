import type { ThunkAction } from '@/core/store/thunk';
import { addInvoiceAt } from '@/features/billing/operations/addInvoice';
import type { Place } from '@/features/billing/regrouping/operations/moveInvoice';
import { splitBill } from '@/features/billing/regrouping/operations/splitBill';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** Begins a bill for a table, or for guests without one, and gives its number. */
export const openNewInvoice =
  (place: Place): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const { vxUserId = 0 } = selectCurrentUser(getState()).currentUser;
    return dispatch(addInvoiceAt(place, vxUserId));
  };

/** Gives rows of a bill one of their own, and tells its number. */
export const moveToNewInvoice =
  (invoiceNo: number, rowIds: readonly number[]): ThunkAction<Promise<number>> =>
  async (dispatch) =>
    dispatch(splitBill({ invoiceNo, parts: [rowIds] }));
