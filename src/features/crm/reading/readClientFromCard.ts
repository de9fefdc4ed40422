import { messageOf } from '@/core/api/errors';
import { hostApi } from '@/core/platform/hostApi';
import type { ThunkAction } from '@/core/store/thunk';
import type { ClientCard } from '@/features/clients/types';
import { readFromIdCardReader } from '@/features/devices/readers/idCardReader';
import { getDedicatedIdCardReaderDevice, getIdCardReaderDevice } from '@/features/devices/rules/cardReaders';
import { INGENICO_CARD_PAYMENT_TERMINAL } from '@/features/devices/rules/models';
import { selectDevices } from '@/features/devices/selectors';
import { createReadIDCardRequest } from '@/features/terminals/ecr/readCard';

/** What a card says of its holder, who may be new to the shop. */
export type ClientOnCard = Partial<ClientCard>;

const UNSUPPORTED = 'Card is not a supported ID card';

const readAtTerminal = (): ThunkAction<Promise<ClientOnCard>> => async (dispatch, getState) => {
  const terminal = getIdCardReaderDevice(selectDevices(getState()));
  if (terminal?.deviceId !== INGENICO_CARD_PAYMENT_TERMINAL) throw new Error('Id card reader not found!');
  const { email: mail, citizenship: _, birthDate, ...client } = await dispatch(createReadIDCardRequest());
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
