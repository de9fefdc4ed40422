import { fetchData, sendWrite } from '@/core/api/fetchData';
import { sendOrLookUp } from '@/core/api/sendOrLookUp';
import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { latest } from '@/core/utils/latest';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { selectActiveWaiter } from '@/features/waiter/selectors';

const URL = 'Attributes/QRTableOrders';

interface QrOrdersStatus {
  active: boolean;
  suspendedUntil: string | null;
}

const reads = perStore(latest);

/** Whether guests can order from their tables; what was known holds when nobody answers. */
export const getQrOrdersStatus = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const isLatest = reads()();
  try {
    const { active, suspendedUntil } = await withTimeLimit(ANSWER_TIME_LIMIT, () => fetchData<QrOrdersStatus>(URL));
    if (!isLatest()) return;
    dispatch({
      type: 'WebOrders/SET_QR_ORDERS_STATUS',
      qrOrdersActive: active,
      qrOrdersSuspendedUntil: suspendedUntil,
    });
  } catch (error) {
    void addPosErrorLog(`The state of QR orders was not read: ${error}`);
  }
};

async function hasArrived(wanted: string | null): Promise<boolean> {
  const { active, suspendedUntil } = await fetchData<QrOrdersStatus>(URL);
  return wanted === null ? active : !active && Date.parse(suspendedUntil ?? '') === Date.parse(wanted);
}

/** Without a time guests can order again at once. */
export const setQrOrdersSuspension =
  (suspendedUntil: string | null): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const body = { suspendedUntil, vxUserId: selectActiveWaiter(getState())?.vxUserId ?? 0 };
    await sendOrLookUp(
      (signal) => sendWrite('put', URL, body, { signal }),
      () => hasArrived(suspendedUntil),
    );
    // What was read meanwhile may not know of it yet.
    reads()();
    dispatch({
      type: 'WebOrders/SET_QR_ORDERS_STATUS',
      qrOrdersActive: suspendedUntil === null,
      qrOrdersSuspendedUntil: suspendedUntil,
    });
  };
