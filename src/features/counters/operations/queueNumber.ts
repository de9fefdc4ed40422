import type { ThunkAction } from '@/core/store/thunk';
import { timeToSecond } from '@/core/utils/timeStamps';
import { setting } from '@/features/config/settings';
import { dayStart, nextQueueNumber } from '../rules/queueNumber';

/** The number that the kitchen calls out for a bill without a table; null when it needs none. */
export const generateQueueNo =
  (invoiceNo: number): ThunkAction<string | null> =>
  (dispatch, getState) => {
    const state = getState();
    const settings = setting(state, 'useQueueNumbers');
    const invoice = state.invoices.headers.get(invoiceNo);
    const hasRows = !!state.invoiceRows.list.get(invoiceNo)?.length;
    if (!invoice || !hasRows || invoice.tableId || !settings.isOn) return null;
    const now = new Date();
    const opening = dayStart(setting(state, 'dayStart'), now);
    const { queueNo, startsAgain } = nextQueueNumber(state.counters, settings, opening, now);
    if (startsAgain || !state.counters.lastQueueNoReset) {
      dispatch({ type: 'Counters/SET_QUEUE_COUNTER_RESET_TIME', data: timeToSecond(now.getTime()) });
    }
    dispatch({ type: 'Counters/SET_QUEUE_COUNTER', data: queueNo });
    return queueNo;
  };
