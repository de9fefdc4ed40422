/*
 * Describes payment by card at a terminal for the till's choice of ways to pay: whether there is a
 * view for it, when it rests, why it is refused right now, and how money goes back to a card. The
 * answers come from the store state handed in, and nothing is kept here between calls. tapToPay
 * borrows cardView and whyNotNow, so a change to either reaches both ways of paying.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { laterCode } from '@/core/utils/laterCode';
import {
  getCardPaymentDevice,
  isAdyenCardReaderDeviceAvailable,
  isCardPaymentDeviceAvailable,
} from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { sellsVouchersOffline } from '@/features/payment/selectors';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { cardTerminal as driverOf } from '@/features/terminals/cardTerminal';
import { takerOf } from './cardDevice';
import { mayGoBack } from './operations/reversalPayments';
import { reverseCardPayment } from './operations/reverseCard';

export const cardView = laterCode(async () => (await import('./screens/CardPaymentView')).CardPaymentView);

/**
 * A bill that the store doesn't hold counts as open and without payments, so that giveBack and
 * mayGoBack needn't handle its absence.
 */
const billOf = (state: RootState, { invoiceNo }: InvoicePayment): Pick<Invoice, 'payments' | 'closed'> =>
  selectInvoice(state, invoiceNo) ?? { payments: [], closed: null };

/** Cards are charged by the terminal at the counter. */
export const cardTerminal: WayOfPaying = {
  typeId: () => PaymentTypeId.emv,
  view: (state) => {
    // A device alone isn't enough: without a driver for its id there is no view.
    const device = getCardPaymentDevice(selectDevices(state));
    return device && driverOf(device.deviceId) ? cardView : undefined;
  },
  rests: (state, invoice) => {
    const devices = selectDevices(state);
    // A reader asks the office about each card.
    const isOutOfReach = isAdyenCardReaderDeviceAvailable(devices) && !state.offline.online;
    return !isCardPaymentDeviceAvailable(devices) || isOutOfReach || getToPaySum(invoice) <= 0;
  },
  whyNotNow: (state, invoice) => {
    // The sum is looked at first, so a bill with nothing left to pay gets this reason even when
    // vouchers would be refused too.
    if (getToPaySum(invoice) <= 0) return 'labels.transaction.invalidSum';
    return sellsVouchersOffline(state, invoice.invoiceNo) ? 'labels.payment.canNotSellVouchersWhileOffline' : null;
  },
  mayGoBack: (state, payment) => mayGoBack(state, payment, billOf(state, payment).payments),
  giveBack: (payment, returning) => (dispatch, getState) => {
    const state = getState();
    const { payments, closed } = billOf(state, payment);
    const device = takerOf(state, payment);
    return dispatch(reverseCardPayment({ payment, payments, device, isBillOpen: !closed }, returning));
  },
};
