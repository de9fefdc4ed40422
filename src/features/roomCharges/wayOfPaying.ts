import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { laterCode } from '@/core/utils/laterCode';
import type { InvoicePayment } from '@/features/invoice/types';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { canRemoveHotelPayment } from './rules/hotels';
import { isHotelIntegrationActive, isHotelPayAvailable, selectBillsWithOpenCharge } from './selectors';

const view = laterCode(async () => (await import('./screens/RoomChargeView')).RoomChargeView);

const mayGoBack = (state: RootState, payment: InvoicePayment): boolean =>
  canRemoveHotelPayment(payment, isHotelIntegrationActive(state));

/** Put on a hotel guest's room. */
export const hotelPay: WayOfPaying = {
  typeId: () => PaymentTypeId.hotelPay,
  view: () => view,
  isAtHand: isHotelPayAvailable,
  openCharges: selectBillsWithOpenCharge,
  mayGoBack,
  // The room would stay charged.
  whyNotVoid: (state, payments) =>
    payments.every((payment) => mayGoBack(state, payment)) ? null : 'labels.hotelPay.voidCharged',
  onPaper: ({ hotel }, { hotelId }) => ({
    hotelName: hotel.hotels.list.find((each) => each.hotelId === hotelId)?.hotelName,
  }),
};
