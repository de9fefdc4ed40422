/*
 * Turns an identity card in the terminal into a client for the till. One request waits for the
 * card, its answer is mapped to the client's fields, and a second request then shows a text of
 * thanks. If `stopped` fires during the wait, an abort message that names the waiting request goes
 * out, and the wait is cut only once that message is done with.
 */
import { messageOf } from '@/core/api/errors';
import { TERMINAL_ERROR } from '@/core/constants/codes';
import { ClientGender } from '@/core/constants/enums';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import type { Device } from '@/features/devices/types';
import { translate } from '@/translations/translate';
import type { IdCardClient } from '../ecr/idCard';
import { getBirthDateFromEstonianIdCode } from '../ecr/idCard';
import type { CardAcquisitionResponse } from '../nexo/answers';
import { refusalOf } from '../nexo/answers';
import { parseAdditionalResponse, textIn } from '../nexo/packedTexts';
import type { MessageHeader } from '../nexo/requests';
import {
  buildNexoAbortRequest,
  buildNexoCardAcquisitionRequest,
  buildNexoEnableServiceRequest,
  getMessageHeader,
} from '../nexo/requests';
import type { CloudAddress } from './device';
import { getRequestParamsFromDevice } from './device';
import { askTerminal, relayText } from './proxy';

/**
 * A text that is neither of these becomes `ClientGender.unknown` in `clientOf`.
 */
const GENDERS: ReadonlyMap<string, IdCardClient['sex']> = new Map([
  ['M', ClientGender.male],
  ['F', ClientGender.female],
]);

/** "MARI-LIIS" is "Mari-Liis" on a display. */
const asName = (name: string): string =>
  name.toLowerCase().replaceAll(/(^|[\s-])\p{L}/gu, (initial) => initial.toUpperCase());

/** Lets the guest take the card out, and thanks for it. */
const abortTransaction =
  (device: Device, clientName: string): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const address = getRequestParamsFromDevice(device);
    const thanks = translate('labels.hardware.clientCardScannedWithName', { clientName: asName(clientName) });
    const header = getMessageHeader(getState(), address.poiid, 'EnableService');
    await askTerminal(getState(), address, buildNexoEnableServiceRequest(header, thanks.split('\n')));
  };

function clientOf({ Response, LoyaltyAccount }: CardAcquisitionResponse): IdCardClient {
  const more = parseAdditionalResponse(Response?.AdditionalResponse);
  // Without a loyalty account the code is an empty text, and the client still counts as read.
  const identificationCode = LoyaltyAccount?.[0]?.LoyaltyAccountID?.LoyaltyID ?? '';
  return {
    firstName: textIn(more, 'SmartCardLoyalty.FirstName'),
    lastName: textIn(more, 'SmartCardLoyalty.LastName'),
    sex: GENDERS.get(textIn(more, 'SmartCardLoyalty.Sex')) ?? ClientGender.unknown,
    identificationCode,
    card: '-',
    citizenship: '',
    birthDate: getBirthDateFromEstonianIdCode(identificationCode),
    balance: 0,
    credit: 0,
    phone: '',
    email: '',
  };
}

/** The terminal needn't wait for a card any longer. */
const stopReading =
  (address: CloudAddress, { MessageCategory, SaleID, ServiceID }: MessageHeader): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    // The abort gets a header of its own; three fields of the old one tell the terminal which
    // request to drop.
    const header = getMessageHeader(getState(), address.poiid, 'Abort');
    try {
      await askTerminal(getState(), address, buildNexoAbortRequest(header, { MessageCategory, SaleID, ServiceID }));
    } catch (error) {
      // A failed abort is only logged, so that the caller goes on to end its own wait.
      void addPosLog(`The terminal still waits for an identity card: ${messageOf(error)}`);
    }
  };

/** Reads an identity card that the guest puts into the terminal. Rejects with the reason when there is none to read. */
export const readIdCard =
  (device: Device, stopped: AbortSignal): ThunkAction<Promise<IdCardClient>> =>
  async (dispatch, getState) => {
    const state = getState();
    const { idCardKey } = state.config.adyenConfig ?? {};
    if (!idCardKey) throw new Error(translate('labels.hardware.adyenIdCardReaderNotConfigured'));
    const address = getRequestParamsFromDevice(device);
    const header = getMessageHeader(state, address.poiid, 'CardAcquisition');
    const over = new AbortController();
    // The abort message goes first and `over` fires after it, whether it got through or not.
    // Cutting the wait at once would report the end while the terminal may still be waiting for a
    // card.
    stopped.addEventListener('abort', () => void dispatch(stopReading(address, header)).finally(() => over.abort()));
    const request = buildNexoCardAcquisitionRequest(header, idCardKey);
    // After a stop, whatever error ends the wait reads as cancelled, since cutting the request
    // makes it reject, too.
    const answer = await askTerminal(state, address, request, { signal: over.signal }).catch((error) => {
      throw new Error(stopped.aborted ? TERMINAL_ERROR.cancel : relayText(error));
    });
    const read = answer?.SaleToPOIResponse?.CardAcquisitionResponse;
    const client = read?.Response?.Result === 'Success' ? clientOf(read) : null;
    // Sent without a client as well, then with an empty name. Unless there was a stop, nobody
    // waits for it, and its failure is only logged, so that it can't spoil a good reading.
    const letGo = dispatch(abortTransaction(device, client?.firstName ?? '')).catch((error) => {
      void addPosLog(`AdyenTerminal::abortTransaction ERROR=${messageOf(error)}`);
    });
    // A payment may wait for this, which would end it, too.
    if (stopped.aborted) await letGo;
    // A card that was read before the stop took effect still counts, so this comes before the
    // check of `stopped`.
    if (client) return client;
    if (stopped.aborted) throw new Error(TERMINAL_ERROR.cancel);
    throw refusalOf(read?.Response, 'labels.hardware.adyenError.UnknownResponse');
  };
