import type { ThunkAction } from '@/core/store/thunk';
import { goOn, passOn } from '@/features/payment/operations/goOn';
import { tellIfOverpaid } from '@/features/payment/operations/tellIfOverpaid';
import type { PaymentAmounts } from '@/features/payment/types';

/** As for all money that somebody else has taken. The bill may have been paid elsewhere meanwhile. */
export const passOnAndTell =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    dispatch(passOn(invoiceNo));
    dispatch(tellIfOverpaid(invoiceNo));
  };

export const goOnAndTell =
  (invoiceNo: number, amounts: PaymentAmounts): ThunkAction =>
  (dispatch) => {
    dispatch(goOn(invoiceNo, amounts));
    dispatch(tellIfOverpaid(invoiceNo));
  };
