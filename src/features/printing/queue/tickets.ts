import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { clearToaster } from '@/core/toaster/toaster';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import type { KitchenPrinterNet } from '@/features/config/types';
import { selectDevices } from '@/features/devices/selectors';
import { selectInvoice } from '@/features/invoice/selectors';
import { translate } from '@/translations/translate';
import { hasDrawer, printerOfKitchen } from '../kitchen/routes';
import { BEEP } from '../layout/tokens';
import { billsOf, isOfSameOrder } from '../rules/jobs';
import type { PrintJob, PrintTarget } from '../types';
import { tellNotPrinted } from './notPrinted';

/** The kitchen doesn't have all that was ordered: a ticket of the bill is still on its way, or rests. */
export const selectIsKitchenWaiting = ({ printers }: RootState, invoiceNo: number | undefined): boolean =>
  invoiceNo !== undefined && printers.jobs.some((job) => billsOf(job).includes(invoiceNo));

const restingTickets = ({ printers }: RootState, invoiceNo: number): PrintJob[] =>
  printers.jobs.filter((job) => job.rests && billsOf(job).includes(invoiceNo));

export const selectHasRestingTicket = (state: RootState, invoiceNo: number): boolean =>
  restingTickets(state, invoiceNo).length > 0;

/** The message about each ticket that rests. */
const messages = perStore(() => new Map<PrintJob['receipt'], string>());

/** Somebody may have repaired the printer since, moved it, or sent the kitchen's orders to another one. */
function printerNow(state: RootState, { device, params }: PrintJob): PrintTarget | undefined {
  const isItsKitchen = ({ kitchenPrinterId, fromCashPointId }: KitchenPrinterNet) =>
    kitchenPrinterId === params.ofKitchen && fromCashPointId === selectCashpointId(state);
  const kitchen = state.config.printersConfig.find(isItsKitchen);
  const ofKitchen = kitchen && printerOfKitchen(state, kitchen);
  return ofKitchen ?? selectDevices(state).find(({ rowId }) => rowId && rowId === device.rowId);
}

const sendAgain =
  (tickets: readonly PrintJob[]): ThunkAction =>
  (dispatch, getState) => {
    if (tickets.length === 0) return;
    const again = tickets.map((ticket) => {
      const printer = printerNow(getState(), ticket);
      const isSilent = printer && hasDrawer(printer);
      return { ticket, printer, receipt: isSilent ? ticket.receipt.filter((part) => part !== BEEP) : ticket.receipt };
    });
    dispatch({ type: 'Printing/SEND_TICKETS_AGAIN', tickets: again });
    for (const { receipt } of tickets) {
      const message = messages().get(receipt);
      if (message) dispatch(clearToaster(message));
    }
  };

/** Hands over the tickets of a bill that were given up. */
export const sendRestingTickets =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) =>
    dispatch(sendAgain(restingTickets(getState(), invoiceNo)));

/**
 * Names a ticket that was given up. A press on the message sends it again, with what takes some of it back, and also when
 * its bill has gone; then whoever closes the message has told the kitchen otherwise, and the ticket is done with.
 */
export const tellThatItRests =
  (job: PrintJob): ThunkAction =>
  (dispatch, getState) => {
    const order = () => getState().printers.jobs.filter((other) => other.rests && isOfSameOrder(other, job));
    const message = tellNotPrinted(job, {
      subMessage: translate('labels.receipts.pressToPrint'),
      onPress(id) {
        dispatch(sendAgain(order()));
        dispatch(clearToaster(id));
      },
      onClose() {
        messages().delete(job.receipt);
        const isOver = !billsOf(job).some((invoiceNo) => selectInvoice(getState(), invoiceNo));
        if (isOver) dispatch({ type: 'Printing/FORGET_TICKETS', tickets: order() });
      },
    });
    if (message) messages().set(job.receipt, message);
  };
