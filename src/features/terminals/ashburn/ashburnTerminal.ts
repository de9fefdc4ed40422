/*
 * Ties the Ashburn functions together as a `CardTerminal`, the shape in which the till deals with
 * a card terminal. Sales, reversals and look-ups come from `payment.ts`; reprints and the day's
 * papers are asked for directly, and all of them take their turn in `askAshburn`.
 */
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { CardTerminal } from '../cardTerminal';
import { askAshburn } from './application';
import { printText } from './papers';
import { closeInterruptedDocument, reverseByAshburn, sellByAshburn } from './payment';

type DayActivity = 'openCloseDayActivity' | 'openPrintTotalsActivity';

/** The terminal prints who asked for it. */
const askForDay =
  (what: string, activity: DayActivity): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    // Without an active waiter the request still goes out, with id and name left empty.
    const waiter = selectActiveWaiter(getState());
    const name = waiter ? `${waiter.firstName}, ${waiter.lastName}` : '';
    await askAshburn(what, (application) => application[activity](String(waiter?.vxUserId ?? ''), name));
  };

/** A terminal that the till runs on, beside the payment application that charges the cards. */
export const ashburnTerminal: CardTerminal = {
  sale: sellByAshburn,
  // The signal is not passed on: closing the document runs under its own time limit.
  lookUp: (pending, _device, _signal, note) => closeInterruptedDocument(pending, note),
  // The document is noted before the charge and set to null once closing was tried, so only an
  // interrupted payment qualifies.
  mayLookUp: ({ openDocument }) => !!openDocument,
  reverse: reverseByAshburn,
  returnsTips: true,
  print: (paper) => () => printText(String(paper)),
  asksTip: (state) => setting(state, 'enableEmvTip'),
  reprint: {
    by: 'terminalTransactionId',
    print: (payment) => async () => {
      const id = payment.terminalTransactionId ?? '';
      await askAshburn('print repeat receipt', (application) => application.openPrintReceiptCopyActivity(id));
    },
  },
  sendToBank: () => askForDay('close day', 'openCloseDayActivity'),
  printReport: () => askForDay('print day totals', 'openPrintTotalsActivity'),
};
