import { messageOf } from '@/core/api/errors';
import { hostApi } from '@/core/platform/hostApi';
import type { ThunkAction } from '@/core/store/thunk';
import type { ClientCard } from '@/features/clients/types';
import { readFromIdCardReader } from '@/features/devices/readers/idCardReader';
import { getDedicatedIdCardReaderDevice, getIdCardReaderDevice } from '@/features/devices/rules/cardReaders';
import { selectDevices } from '@/features/devices/selectors';
import { readIdCardAt } from '@/features/terminals/idCardReading';

/** What a card says of its holder, who may be new to the shop. */
export type ClientOnCard = Partial<ClientCard>;

const UNSUPPORTED = 'Card is not a supported ID card';

const readAtTerminal =
  (stopped: AbortSignal): ThunkAction<Promise<ClientOnCard>> =>
  async (dispatch, getState) => {
    const terminal = getIdCardReaderDevice(selectDevices(getState()));
    const { email: mail, citizenship: _, birthDate, ...client } = await dispatch(readIdCardAt(terminal, stopped));
    return { ...client, mail, birthDate: birthDate || null };
  };

/** Reads an identity card in the reader that is made for it, else in the payment terminal, until `stopped` fires. */
export const readClientFromCard =
  (stopped: AbortSignal): ThunkAction<Promise<ClientOnCard>> =>
  async (dispatch, getState) => {
    const devices = selectDevices(getState());
    const hasReader = getDedicatedIdCardReaderDevice(devices) && hostApi?.hardware.idCardReader;
    if (!hasReader) return dispatch(readAtTerminal(stopped));
    return readFromIdCardReader().catch((error) => {
      if (stopped.aborted || !getIdCardReaderDevice(devices) || messageOf(error) === UNSUPPORTED) throw error;
      return dispatch(readAtTerminal(stopped));
    });
  };
