import { PaymentTypeId } from '@/core/constants/enums';
import {
  isAdyenCardReaderDeviceAvailable,
  isCardPaymentDeviceAvailable,
} from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { sellsVouchersOffline } from '@/features/payment/selectors';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';

/** Cards are charged by a terminal; none is connected to this till yet. */
export const cardTerminal: WayOfPaying = {
  typeId: () => PaymentTypeId.emv,
  rests: (state, invoice) => {
    const devices = selectDevices(state);
    // A reader asks the office about each card.
    const isOutOfReach = isAdyenCardReaderDeviceAvailable(devices) && !state.offline.online;
    return !isCardPaymentDeviceAvailable(devices) || isOutOfReach || getToPaySum(invoice) <= 0;
  },
  whyNotNow: (state, invoice) => {
    if (getToPaySum(invoice) <= 0) return 'labels.transaction.invalidSum';
    return sellsVouchersOffline(state, invoice.invoiceNo) ? 'labels.payment.canNotSellVouchersWhileOffline' : null;
  },
};
