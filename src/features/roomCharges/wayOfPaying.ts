import { PaymentTypeId } from '@/core/constants/enums';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';

/** Put on a room. This till can't do it yet, but meets bills on which another one has. */
export const hotelPay: WayOfPaying = {
  typeId: () => PaymentTypeId.hotelPay,
  // With a guest's name on it the hotel's own system has charged the room.
  mayGoBack: (_state, { clientName }) => !clientName,
};
