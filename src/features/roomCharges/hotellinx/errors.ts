import { HotellinxTransportError } from '@/core/platform/hotellinxExchange';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';

const texts = {
  noHotels: 'labels.hotellinx.noHotels',
  noConnection: 'labels.hotellinx.noConnection',
  noInternet: 'labels.hotellinx.noInternet',
  transferUncertain: 'labels.hotellinx.transferUncertain',
  busy: 'labels.mews.paymentInProgress',
  priorPayments: 'labels.mews.noPartialPayment',
  vouchersOffline: 'labels.payment.canNotSellVouchersWhileOffline',
  chargedNotSaved: 'labels.hotellinx.chargedNotSaved',
  communication: 'labels.hotellinx.communicationError',
} as const satisfies Record<string, PlainTranslationKey>;

/** What the hotel says by its codes; for all others it has words of its own. */
const refusals = new Map<string, PlainTranslationKey>([
  ['2001', 'labels.hotellinx.accountNotExist'],
  ['2002', 'labels.hotellinx.accountNotOpen'],
  ['2003', 'labels.hotellinx.guestCheckedOut'],
  ['2004', 'labels.hotellinx.noCredit'],
  ['2007', 'labels.hotellinx.wrongAmount'],
]);

export type HotellinxError = { kind: keyof typeof texts } | { kind: 'declined'; code: string; text: string };

export function getHotellinxErrorMessage(error: HotellinxError): string {
  if (error.kind !== 'declined') return translate(texts[error.kind]);
  const { code, text } = error;
  const refusal = refusals.get(code);
  return refusal ? translate(refusal) : text || translate('labels.hotellinx.declinedWithCode', { code });
}

/** What went wrong once the frame was handed over. Only who says that nothing left has the last word on a transfer. */
export function toHotellinxError(error: unknown, step: 'enquiry' | 'transfer'): HotellinxError {
  const isTransport = error instanceof HotellinxTransportError;
  if (isTransport && error.kind === 'connect') return { kind: 'noConnection' };
  const mayBeCharged = step === 'transfer' && !(isTransport && !error.afterSend);
  return { kind: mayBeCharged ? 'transferUncertain' : 'communication' };
}
