import type { ThunkAction } from '@/core/store/thunk';
import { goOn as goOnWithBill, passOn as passBillOn } from '@/features/payment/operations/goOn';
import { tellIfOverpaid } from '@/features/payment/operations/tellIfOverpaid';
import type { PaymentAmounts } from '@/features/payment/types';

/** As for all money that somebody else has taken. The bill may have been paid elsewhere meanwhile. */
export const passOn =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    dispatch(passBillOn(invoiceNo));
    dispatch(tellIfOverpaid(invoiceNo));
  };

export const goOn =
  (invoiceNo: number, amounts: PaymentAmounts): ThunkAction =>
  (dispatch) => {
    dispatch(goOnWithBill(invoiceNo, amounts));
    dispatch(tellIfOverpaid(invoiceNo));
  };
