import { createSelector } from 'reselect';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { SigningResult } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { isSigned, requestZatcaSignature } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { passOn } from '../operations/goOn';
import { closeBill } from './closeBill';

const LONG_TOAST = 10_000;

const ask =
  (invoiceNo: number): ThunkAction<Promise<SigningResult>> =>
  async (dispatch, getState) => {
    const { invoiceSum = 0, tableId } = selectInvoice(getState(), invoiceNo) ?? {};
    const rowsCount = selectInvoiceRows(getState(), invoiceNo).length;
    const answer = await dispatch(requestZatcaSignature({ invoiceNo, invoiceSum, rowsCount }));
    if (isSigned(answer)) {
      // Also where another till has taken off what was signed: somebody must hear of that.
      dispatch(closeBill(invoiceNo, { closed: answer.closed, zatcaQr: answer.qrCode, invoiceSum: answer.invoiceSum }));
      // Whoever has left the dialog meanwhile has sent the bill without this, and takes it for open.
      if (activeInvoice().closingInvoiceNo !== invoiceNo) {
        dispatch(passOn(invoiceNo));
        const subMessage = [invoiceNo, tableId].filter(Boolean).join(' · ');
        showToaster('labels.zatca.documentSigned', { type: 'success', duration: LONG_TOAST, subMessage });
      }
    }
    return answer;
  };

const underWay = perStore(() => new Map<number, Promise<SigningResult>>());

/**
 * Asks the tax office to sign a paid bill, which ends it. Of one bill it is asked once at a time: a late refusal would say
 * nothing of what was signed since.
 */
export const signBill =
  (invoiceNo: number): ThunkAction<Promise<SigningResult>> =>
  (dispatch) => {
    const asked = underWay();
    const answer = asked.get(invoiceNo) ?? dispatch(ask(invoiceNo)).finally(() => asked.delete(invoiceNo));
    asked.set(invoiceNo, answer);
    return answer;
  };

const selectAsked = createSelector(
  (state: RootState) => state.invoices.headers,
  (headers) =>
    [...headers.values()].flatMap(({ invoiceNo, own, closed, canceled }) =>
      own.signing && !own.isOverThere && !closed && !canceled ? invoiceNo : [],
    ),
);

/**
 * Bills that may have been signed and whose dialog has gone: other tills don't know of that, and go on with them. Only the
 * tax office can say whose bill holds.
 */
export const unansweredSignatures: OpenQuestion = {
  about: 'The signature',
  waiting: (state) => selectAsked(state).filter((invoiceNo) => activeInvoice().closingInvoiceNo !== invoiceNo),
  look: signBill,
};
