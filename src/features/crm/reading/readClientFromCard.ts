import { messageOf } from '@/core/api/errors';
import { hostApi } from '@/core/platform/hostApi';
import type { ThunkAction } from '@/core/store/thunk';
import type { ClientCard } from '@/features/clients/types';
import { readFromIdCardReader } from '@/features/devices/readers/idCardReader';
import { getDedicatedIdCardReaderDevice, getIdCardReaderDevice } from '@/features/devices/rules/cardReaders';
import { selectDevices } from '@/features/devices/selectors';
import { cardTerminal } from '@/features/terminals/cardTerminal';

/** What a card says of its holder, who may be new to the shop. */
export type ClientOnCard = Partial<ClientCard>;

const UNSUPPORTED = 'Card is not a supported ID card';

const readAtTerminal = (): ThunkAction<Promise<ClientOnCard>> => async (dispatch, getState) => {
  const terminal = getIdCardReaderDevice(selectDevices(getState()));
  const read = terminal && cardTerminal(terminal.deviceId)?.readIdCard;
  if (!read) throw new Error('Id card reader not found!');
  const { email: mail, citizenship: _, birthDate, ...client } = await dispatch(read(terminal));
  return { ...client, mail, birthDate: birthDate || null };
};

/** Reads an identity card in the reader that is made for it, else in the payment terminal. */
export const readClientFromCard = (): ThunkAction<Promise<ClientOnCard>> => async (dispatch, getState) => {
  const devices = selectDevices(getState());
  if (!getDedicatedIdCardReaderDevice(devices) || !hostApi?.hardware.idCardReader) return dispatch(readAtTerminal());
  return readFromIdCardReader().catch((error) => {
    if (!getIdCardReaderDevice(devices) || messageOf(error) === UNSUPPORTED) throw error;
    return dispatch(readAtTerminal());
  });
};
