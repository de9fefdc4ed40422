import { ClientGender } from '@/core/constants/enums';
import { hostApi } from '@/core/platform/hostApi';
import { store } from '@/core/store/holder';
import type { ClientCard } from '@/features/clients/types';
import { translate } from '@/translations/translate';
import type { IdCard } from '../../../../desktop/bridge/records';

/** What an identity card says of a client who may be new to the shop. */
export type ClientOnIdCard = Pick<ClientCard, 'birthDate' | 'balance' | 'credit' | 'sex'> &
  Record<'firstName' | 'lastName' | 'identificationCode' | 'card' | 'phone' | 'mail', string>;

/** The company pays for the reading of identity cards by cashpoint. */
export const isIdCardReadingOn = (): boolean => store.getState().cashpoint.assigned?.idCardReader !== false;

export function mapIdCardReaderPayload(card: Partial<IdCard> = {}): ClientOnIdCard {
  const genders = { M: ClientGender.male, F: ClientGender.female };
  return {
    firstName: card.firstName ?? '',
    lastName: card.lastName ?? '',
    sex: card.sex ? genders[card.sex] : ClientGender.unknown,
    identificationCode: card.identificationCode ?? '',
    // The document's number is the client card's.
    card: card.card ?? '',
    birthDate: card.birthDate ?? null,
    balance: 0,
    credit: 0,
    phone: '',
    mail: '',
  };
}

/** The card that lies in the reader; an error's message says why there is none, partly in the host's own words. */
export async function readFromIdCardReader(): Promise<ClientOnIdCard> {
  const reader = hostApi?.hardware.idCardReader;
  const state = await reader?.getStatus();
  if (!reader || !state?.success || !state.status.readerConnected) throw new Error('ID card reader is not connected');
  if (!state.status.cardPresent) throw new Error('ID card is not present');
  if (!isIdCardReadingOn()) throw new Error(translate('labels.hardware.idCardReaderModuleDisabled'));
  const read = await reader.readCard();
  if (!read.success) throw new Error(read.error || 'Unable to read ID card');
  return mapIdCardReaderPayload(read.data);
}
