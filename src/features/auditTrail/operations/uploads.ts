/*
 * Sends the two stored lists, audit records and device log entries, to the back office in rounds.
 * Each round starts a fixed time after the last one ended, so those of one loop don't overlap. A
 * round looks at the state, posts, and on success has the store drop what was sent. A failure
 * leaves the entries for a later round, except for an audit record that `NextRecords` gives up,
 * which is reported and dropped.
 */
import { getApiBaseUrl } from '@/core/api/baseUrl';
import { errorText } from '@/core/api/errorText';
import { DEVICE_LOGGING_FREQUENCY, LOGGING_FREQUENCY } from '@/core/constants/timing';
import { addPosErrorLog } from '@/core/log/appLogger';
import { prepareDeviceLog } from '@/core/log/deviceLog';
import { connectionAvailable } from '@/core/platform/network';
import type { Store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { Clock } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import { isLoggedIn } from '@/features/auth/selectors';
import type { DeviceLogEntry, PosLogRecord } from '@/features/logs/types';
import { postDeviceLogs, postLogs } from '../api';
import { NextRecords } from './nextRecords';
import { repeat } from './repeat';

type Till = Pick<Store, 'getState' | 'dispatch'>;

const maySendLogs = ({ auth, offline, logs }: RootState): boolean =>
  isLoggedIn(auth) && auth.user?.cashpointId !== '' && offline.online && logs.list.length > 0;

async function sendNextLogs({ getState, dispatch }: Till, next: NextRecords): Promise<void> {
  if (!maySendLogs(getState())) return;
  // The list may grow while the request runs. The batch and its last record are fixed here, so
  // that clearing goes no further than what was sent.
  const batch = next.of(getState().logs.list);
  const lastLog = batch.at(-1);
  if (!lastLog) return;
  const clearUpTo = (last: PosLogRecord): void => {
    dispatch({ type: 'CLEAR_LOGS', lastLog: last, actionTime: last.actionTime, passedOver: next.passedOver });
  };
  dispatch({ type: 'SUBMIT_LOGS_REQUEST' });
  try {
    await postLogs(batch);
    // Comes before `taken`, which empties the refused records: `passedOver` would then name none
    // of those that have to stay.
    clearUpTo(lastLog);
    next.taken();
  } catch (error) {
    dispatch({ type: 'SUBMIT_LOGS_FAIL' });
    // If the records are to blame, the next batch is half as long: after 5 come 3. A record is
    // given up only when it is refused alone, and again after others were taken.
    const hopeless = next.failed(batch, error);
    if (!hopeless) return;
    void addPosErrorLog(`The back office refuses a record of the audit trail: ${JSON.stringify(hopeless)}`);
    clearUpTo(hopeless);
  }
}

/** Sends the audit trail as long as the page runs. Gives the function that ends it. */
export function sendLogs(till: Till, clock: Clock = systemClock): () => void {
  // One for the whole loop, as the batch length and the refused records have to outlast a round.
  const next = new NextRecords();
  return repeat(() => sendNextLogs(till, next), LOGGING_FREQUENCY, clock);
}

/** `keep` leaves the stored entries alone, and stores the first one if it can't be sent; `tell` shows how it went. */
export const deviceLogsApiRequest =
  (entries: readonly DeviceLogEntry[], keep = false, tell = false): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const [first] = entries;
    const lastLog = entries.at(-1);
    if (!first || !lastLog) return;
    dispatch({ type: 'DeviceLog/SUBMIT_REQUEST' });
    // A failed request is caught here, so whoever awaits this goes on as after a success.
    try {
      await postDeviceLogs(entries);
      if (!keep) dispatch({ type: 'DeviceLog/CLEAR', lastLog, logTime: lastLog.logTime });
      if (tell) showToaster('labels.posActions.sendDumpDataSuccess', { type: 'success', placement: 'top' });
    } catch (error) {
      if (tell) showToaster(errorText(error), { type: 'error', placement: 'top', disableTranslate: true });
      if (keep) dispatch({ type: 'DeviceLog/ADD_LOG', log: first });
    }
  };

async function sendNextDeviceLogs({ getState, dispatch }: Till): Promise<void> {
  const { auth, logs } = getState();
  if (isLoggedIn(auth) && logs.deviceLogs.length > 0 && connectionAvailable(getApiBaseUrl())) {
    // Goes without `keep`, so the entries leave the store after a success and wait for the next
    // round after a failure.
    await dispatch(deviceLogsApiRequest(logs.deviceLogs));
  }
}

/** The same for what happened to the device itself. */
export function sendDeviceLogs(till: Till, clock: Clock = systemClock): () => void {
  prepareDeviceLog();
  return repeat(() => sendNextDeviceLogs(till), DEVICE_LOGGING_FREQUENCY, clock);
}
