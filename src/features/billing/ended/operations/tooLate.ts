import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { rowForApi } from '@/features/invoice/rules/wire';
import { printRowsToKitchenPrinter } from '@/features/printing/kitchen/kitchenPrinting';
import { takeOffBill } from '../../operations/refusedCalls';
import { untilKnownToDisk } from '../../operations/rowCalls';
import type { TooLate } from '../types';
import { tellIfUneven } from './settledSum';
import { moveUnpaidRows } from './unpaidRows';

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { header, rows } = getState().endedBills.tooLate[invoiceNo] as TooLate;
    const kept = await withTimeLimit(ANSWER_TIME_LIMIT, async (signal) => {
      await untilKnownToDisk(signal);
      const call = { url: 'Invoices/DeleteInvoiceRow', method: 'put', options: { signal } };
      return takeOffBill(call, rows.map(rowForApi));
    });
    const ended = kept.length > 0 ? await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo)) : null;
    // More may have come meanwhile: then all go together the next time.
    if (getState().endedBills.tooLate[invoiceNo]?.rows !== rows) return;
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'tooLate' });
    if (!ended) {
      dispatch(moveUnpaidRows(header, rows));
      return;
    }
    // On a second bill it would be sold twice. Somebody reads that the money doesn't fit, and settles it with the guest.
    dispatch(printRowsToKitchenPrinter(rows, header));
    dispatch(tellIfUneven(header, ended.invoice));
  };

/**
 * What had arrived on a bill as another till was paid for it without knowing. It gets a bill of its own once it has left that
 * one, which not every back office allows.
 */
export const ordersOfPaidBills: OpenQuestion = {
  about: 'What was ordered on a paid bill',
  waiting: ({ endedBills }) => Object.keys(endedBills.tooLate).map(Number),
  look: settle,
};
