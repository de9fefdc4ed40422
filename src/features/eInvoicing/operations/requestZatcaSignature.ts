import { apiError, officeSaidNo } from '@/core/api/errors';
import { sendData } from '@/core/api/fetchData';
import { markLogin } from '@/core/api/logins';
import { ZATCA_SUCCESS_RESPONSE_CODES } from '@/core/constants/codes';
import { addPosLog } from '@/core/log/appLogger';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { actionTime } from '@/core/utils/timeStamps';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { isOnScreen } from '@/features/invoice/activeInvoiceStore';
import { isDirty } from '@/features/invoice/rules/mergeInvoices';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { translate } from '@/translations/translate';
import { keepAsSigned } from './keepAsSigned';

const LONGEST_WAIT = 60_000;
const LONGEST_WRITE = 5000;

/** What the tax office is asked to sign. */
export interface SignedDocument {
  invoiceNo: number;
  invoiceSum: number;
  rowsCount: number;
}

export interface SigningResult {
  qrCode: string;
  /** When the bill has ended, and for how much, by the document that was signed. */
  closed: string;
  invoiceSum: number;
  warningMessages: string;
  errorMessages: string;
  apiResponseCode: number;
}

export const isSigned = (result: SigningResult | null): boolean =>
  !!result && ZATCA_SUCCESS_RESPONSE_CODES.includes(result.apiResponseCode);

interface Answer {
  qrCode?: string | null;
  warningMessages?: string | null;
  errorMessages?: string | null;
}

/**
 * The same document as before as long as nobody knows whether that was signed, whatever stands on the bill by now: one sale
 * has one signature.
 */
const documentOf =
  ({ invoiceNo, invoiceSum, rowsCount }: SignedDocument): ThunkAction<Promise<SignedDocument & { closed: string }>> =>
  async (dispatch, getState) => {
    const asked = selectInvoice(getState(), invoiceNo)?.own.signing;
    if (asked) return { invoiceNo, invoiceSum: asked.invoiceSum, rowsCount: asked.rowsCount, closed: asked.closed };
    const document = { invoiceSum, rowsCount, closed: actionTime() };
    const rows = selectInvoiceRows(getState(), invoiceNo).map(({ rowId, quantity, plannedPrice, discountPrice }) => ({
      rowId,
      quantity,
      plannedPrice,
      discountPrice,
    }));
    dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { signing: { ...document, rows } } });
    await withTimeLimit(LONGEST_WRITE, saved).catch(() => {});
    return { invoiceNo, ...document };
  };

const refusal = (text?: string | null, status = 400): SigningResult => ({
  qrCode: '',
  closed: '',
  invoiceSum: 0,
  warningMessages: '',
  errorMessages: text || translate('labels.zatca.documentSigningFailed'),
  // An answer of success may hold the refusal.
  apiResponseCode: Math.max(status, 400),
});

function failure(error: unknown): SigningResult {
  const response = apiError(error)?.response;
  return refusal(response?.data?.error?.messages?.[0]?.text, response?.status);
}

/** Nothing was signed: what others have put on the bill meanwhile still lacks its discounts. */
const forgetDocument =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const header = selectInvoice(getState(), invoiceNo);
    if (!header) return;
    const { signing, awaitsPricing } = header.own;
    // What the guest has paid for stays as it was.
    const hasChanged = header.invoiceSum !== signing?.invoiceSum;
    const marks = { signing: undefined, awaitsPricing: awaitsPricing || hasChanged };
    dispatch({ type: 'Invoice/MARK', invoiceNo, marks });
    dispatch(runWaitingDiscounts(invoiceNo));
    const priced = selectInvoice(getState(), invoiceNo);
    // Whoever has it in hand sends it anyhow.
    if (priced && isDirty(priced) && !isOnScreen(invoiceNo)) dispatch(submitInvoice(invoiceNo));
  };

/** Has a bill signed. Never rejects; the caller ends the bill with what comes back. */
export const requestZatcaSignature =
  (bill: SignedDocument): ThunkAction<Promise<SigningResult>> =>
  async (dispatch) => {
    const { invoiceNo } = bill;
    const document = await dispatch(documentOf(bill));
    const { closed, invoiceSum } = document;
    const login = markLogin();
    const refused = (result: SigningResult): SigningResult => {
      void addPosLog(`ZATCA signing failed for invoice ${invoiceNo}\n    with err: ${result.errorMessages}`);
      return result;
    };
    try {
      const answer = await withTimeLimit(LONGEST_WAIT, (signal) =>
        sendData<Answer | null>('post', 'Zatca/SubmitInvoice', document, { signal }),
      );
      // Whoever said that doesn't know whether the bill is signed.
      if (!answer) throw new Error('The answer is empty');
      if (!answer.qrCode) {
        dispatch(forgetDocument(invoiceNo));
        return refused(refusal(answer.errorMessages));
      }
      dispatch(keepAsSigned(invoiceNo));
      dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { signing: undefined } });
      const { qrCode, warningMessages, errorMessages } = answer;
      const [warnings, errors] = [warningMessages ?? '', errorMessages ?? ''];
      return { qrCode, closed, invoiceSum, warningMessages: warnings, errorMessages: errors, apiResponseCode: 200 };
    } catch (error) {
      // Whoever is no longer let in hears nothing of what was signed before.
      if (officeSaidNo(error) && !login.hasEnded()) dispatch(forgetDocument(invoiceNo));
      return refused(failure(error));
    }
  };
