import { createSelector } from 'reselect';
import { CREDIT_BILL } from '@/core/constants/codes';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { lookAtBill } from '@/features/billing/operations/lookAtBill';
import { handleClosedElsewhere } from '@/features/billing/operations/serverCopies';
import { submitInvoiceDispatch } from '@/features/invoice/actions';
import { isOnScreen } from '@/features/invoice/activeInvoiceStore';
import { hasUnsent } from '@/features/invoice/rules/mergeInvoices';
import { isSubmissionWaiting, selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { isCardRead, isCompanyRead, readCard, readCompany } from './loadInvoiceClient';

/** Of a card that a company pays for, only the card gives anything. */
function isAwaited(bill: Invoice): boolean {
  const { clientCardId, transferClientId, own } = bill;
  if (clientCardId) return own.missingCard !== clientCardId && !isCardRead(bill);
  return !!transferClientId && own.missingCompany !== transferClientId && !isCompanyRead(bill);
}

/** Bills that were never changed here have their prices from elsewhere; what a guest brings back costs what it did. */
const selectPricedUnread = createSelector(
  (state: RootState) => state.invoices.headers,
  (headers) =>
    [...headers.values()].flatMap((bill) => {
      const { own, closed, invoiceNo, invoiceMode } = bill;
      const isPricedHere = own.edits > 0 && invoiceMode !== CREDIT_BILL && !closed && !own.isOverThere;
      return isPricedHere && isAwaited(bill) ? invoiceNo : [];
    }),
);

const readForPrices =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    // Whoever put the client on it may have changed its rows, too, of which no word has come yet: priced and sent as they
    // were, they would undo that.
    if (selectInvoice(getState(), invoiceNo)?.own.synced) {
      const { isClosedThere } = await withTimeLimit(ANSWER_TIME_LIMIT, () => dispatch(lookAtBill(invoiceNo)));
      if (isClosedThere) {
        dispatch(handleClosedElsewhere(invoiceNo));
        return;
      }
    }
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    const read = invoice.clientCardId ? readCard(invoice) : readCompany(invoice, null);
    await withTimeLimit(ANSWER_TIME_LIMIT, () => dispatch(read));
    const now = selectInvoice(getState(), invoiceNo);
    const isInHand = isOnScreen(invoiceNo) || isSubmissionWaiting(getState(), invoiceNo);
    if (now && hasUnsent(now) && !isInHand) dispatch(submitInvoiceDispatch(invoiceNo));
  };

/**
 * Clients of bills that were priced here without knowing what they get: another till had put them on the bill, or nobody
 * could read them.
 */
export const unreadClients: OpenQuestion = {
  about: "The client's prices on invoice",
  waiting: selectPricedUnread,
  look: readForPrices,
};
