import { PaymentTypeId } from '@/core/constants/enums';
import { laterCode } from '@/core/utils/laterCode';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { canRemoveHotelPayment } from './rules/hotels';
import { isHotelIntegrationActive, isHotelPayAvailable, selectBillsWithOpenCharge } from './selectors';

const view = laterCode(async () => (await import('./screens/RoomChargeView')).RoomChargeView);

/** Put on a hotel guest's room. */
export const hotelPay: WayOfPaying = {
  typeId: () => PaymentTypeId.hotelPay,
  view: () => view,
  isAtHand: isHotelPayAvailable,
  openCharges: selectBillsWithOpenCharge,
  mayGoBack: (state, payment) => canRemoveHotelPayment(payment, isHotelIntegrationActive(state)),
  onPaper: ({ hotel }, { hotelId }) => ({
    hotelName: hotel.hotels.list.find((each) => each.hotelId === hotelId)?.hotelName,
  }),
};
