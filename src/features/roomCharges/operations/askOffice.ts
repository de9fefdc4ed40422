import { apiError, messageOf, officeSaidNo } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import type { Invoice } from '@/features/invoice/types';
import { isInSync } from '@/features/payment/operations/sync';
import { translate } from '@/translations/translate';
import type { HotelPaymentRecord, OfficeCharge } from '../types';
import type { HotelAnswer } from './answers';
import { because } from './answers';
import { readOfficeCopy } from './officeCopy';

const ANSWER_LIMIT = 60_000;

/** What the back office says of a failure, in the user's language, else in English; without a word of its own the bare error. */
export function textsOfFailure(error: unknown, language: string): string[] {
  const messages = apiError(error)?.response?.data?.error?.messages ?? [];
  const textsIn = (code: string) => messages.flatMap(({ languageCode, text }) => (languageCode === code && text) || []);
  const [own, english] = [textsIn(language), textsIn('en')];
  if (own.length > 0) return own;
  return english.length > 0 ? english : [messageOf(error)];
}

/** The back office charges what it has: throws the reason when that isn't the bill as it stands here. */
export function checkOfficeCopy({ offline }: RootState, invoice: Invoice): void {
  if (!offline.online) throw new Error(translate('labels.mews.offlineError'));
  if (!isInSync(invoice)) throw new Error(translate('labels.gifto.errors.INVOICE_NOT_SYNCED'));
  if (invoice.payments.length > 0) throw new Error(translate('labels.mews.noPartialPayment'));
}

const uncertain = (): HotelAnswer => ({
  outcome: 'unknown',
  why: because(translate('labels.hotellinx.transferUncertain')),
});

/**
 * The room was charged if the back office has the payment on its copy of the bill. If it hasn't, that is the answer which was
 * given; without one the payment may still come.
 */
export const lookForPayment =
  (invoiceNo: number, given = uncertain()): ThunkAction<Promise<HotelAnswer>> =>
  async (dispatch) => {
    try {
      const copy = await dispatch(readOfficeCopy(invoiceNo));
      return copy?.payment ? { outcome: 'charged', payment: copy.payment } : given;
    } catch (error) {
      void addPosErrorLog(`Room charge of invoice ${invoiceNo} can't be looked for: ${messageOf(error)}`);
      return uncertain();
    }
  };

/** Has the back office charge the room, and looks on its copy of the bill when no clear answer comes. */
export const askOffice =
  (
    invoiceNo: number,
    { system }: OfficeCharge,
    request: (signal: AbortSignal) => Promise<HotelPaymentRecord | null>,
  ): ThunkAction<Promise<HotelAnswer>> =>
  async (dispatch, getState) => {
    try {
      const payment = await withTimeLimit(ANSWER_LIMIT, request);
      if (typeof payment?.paymentSum === 'number') return { outcome: 'charged', payment };
    } catch (error) {
      const texts = textsOfFailure(error, getState().translations.currentLanguage);
      void addPosErrorLog(`Room charge of invoice ${invoiceNo} by ${system}: ${texts.join(' ')}`);
      // A browser sends a request again whose connection broke: the second one is refused because the first was not.
      if (officeSaidNo(error)) {
        return dispatch(lookForPayment(invoiceNo, { outcome: 'refused', why: { keepsGuests: true, texts } }));
      }
    }
    return dispatch(lookForPayment(invoiceNo));
  };
