import type { ThunkAction } from '@/core/store/thunk';
import { translate } from '@/translations/translate';
import { transferToHotellinx } from '../hotellinx/charge';
import type { UnconfirmedTransfer } from '../types';
import type { HotelAnswer, RoomChargeFailure } from './answers';
import { because } from './answers';
import { lookForPayment } from './askOffice';
import { chargeRoomAgain } from './chargeRoom';

/**
 * Settles a charge without an answer, never by a second one: Hotellinx knows the repetition of a transfer, and the back
 * office has what the others have charged on its copy of the bill.
 */
export const tryAgain = (invoiceNo: number): ThunkAction<Promise<RoomChargeFailure | null>> =>
  chargeRoomAgain(
    invoiceNo,
    (charge: UnconfirmedTransfer): ThunkAction<Promise<HotelAnswer>> =>
      charge.system === 'hotellinx'
        ? transferToHotellinx(charge, true)
        : lookForPayment(invoiceNo, { outcome: 'unknown', why: because(translate('labels.hotelPay.notFound')) }),
  );
