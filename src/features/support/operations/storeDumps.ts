import dayjs from 'dayjs';
import { messageOf } from '@/core/api/errors';
import { composeErrorReportLog } from '@/core/log/deviceLog';
import { hostFileSystem } from '@/core/platform/files';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { deviceLogsApiRequest } from '@/features/auditTrail/operations/uploads';
import { filterStoreData } from '@/features/logs/operations/storeDump';
import { translate } from '@/translations/translate';

/** Writes the till's state to a file that support can pick up. */
export const saveStoreDump = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const path = `${hostFileSystem.ExternalDirectoryPath}/dumpedStore_${dayjs().format('YYYY-MM-DD HH-mm-ss')}.txt`;
  try {
    await hostFileSystem.writeFile(path, dispatch(filterStoreData()));
    showToaster(`${translate('labels.posActions.storeDumped')}: ${path}`, { disableTranslate: true });
  } catch (error) {
    showToaster(messageOf(error), { type: 'error', disableTranslate: true });
  }
};

/** Sends it to the back office instead; what can't be sent now goes out with the device logs. */
export const sendStoreDump = (): ThunkAction<Promise<void>> => (dispatch) =>
  dispatch(
    deviceLogsApiRequest([composeErrorReportLog('Dumped store data ', 3, dispatch(filterStoreData()))], true, true),
  );
