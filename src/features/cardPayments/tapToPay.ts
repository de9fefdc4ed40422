import { PaymentTypeId } from '@/core/constants/enums';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { cardTerminal as driverOf } from '@/features/terminals/cardTerminal';
import { tapToPayDevice } from './cardDevice';
import { cardTerminal, cardView } from './wayOfPaying';

/** Cards are held to the device that the till itself runs on. What they have paid stands on the bill as any card's money. */
export const tapToPay: WayOfPaying = {
  typeId: () => PaymentTypeId.tapToPay,
  view: (state) => {
    const device = tapToPayDevice(state);
    return device && driverOf(device.deviceId) ? cardView : undefined;
  },
  isAtHand: (state) => tapToPayDevice(state) !== undefined,
  ownEntry: (state) => (tapToPayDevice(state) ? builtInType(PaymentTypeId.tapToPay) : null),
  isFirst: true,
  rests: (state, invoice) => !state.offline.online || getToPaySum(invoice) <= 0,
  whyNotNow: cardTerminal.whyNotNow,
};
