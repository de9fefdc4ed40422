import { fetchData, sendWrite } from '@/core/api/fetchData';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { selectActiveWaiter } from '@/features/waiter/selectors';

const URL = 'Attributes/QRTableOrders';

interface QrOrdersStatus {
  active: boolean;
  suspendedUntil: string | null;
}

/** Whether guests can order from their tables; what was known holds when nobody answers. */
export const getQrOrdersStatus = (): ThunkAction<Promise<void>> => async (dispatch) => {
  try {
    const { active, suspendedUntil } = await withTimeLimit(ANSWER_TIME_LIMIT, () => fetchData<QrOrdersStatus>(URL));
    dispatch({
      type: 'WebOrders/SET_QR_ORDERS_STATUS',
      qrOrdersActive: active,
      qrOrdersSuspendedUntil: suspendedUntil,
    });
  } catch (error) {
    void addPosErrorLog(`The state of QR orders was not read: ${error}`);
  }
};

/** Without a time guests can order again at once. */
export const setQrOrdersSuspension =
  (suspendedUntil: string | null): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const body = { suspendedUntil, vxUserId: selectActiveWaiter(getState())?.vxUserId ?? 0 };
    await withTimeLimit(ANSWER_TIME_LIMIT, (signal) => sendWrite('put', URL, body, { signal }));
    dispatch({
      type: 'WebOrders/SET_QR_ORDERS_STATUS',
      qrOrdersActive: suspendedUntil === null,
      qrOrdersSuspendedUntil: suspendedUntil,
    });
  };
