import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { selectTakenBack, tellIfPaidElsewhere } from './settledSum';

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const takenBack = selectTakenBack(getState());
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
    if (found && !found.isOpen) dispatch(tellIfPaidElsewhere(found.invoice, takenBack));
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'closedTwice' });
  };

/**
 * Bills that have ended here, and at another till, too: they may have been paid twice, or paid there and merged away here.
 * What was paid here has arrived by the time that they leave.
 */
export const secondPayments: OpenQuestion = {
  about: 'A second payment',
  waiting: ({ endedBills, invoices }) => endedBills.closedTwice.filter((invoiceNo) => !invoices.headers.has(invoiceNo)),
  look: settle,
};
