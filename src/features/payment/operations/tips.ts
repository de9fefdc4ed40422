import type { ThunkAction } from '@/core/store/thunk';
import type { InvoicePayment } from '@/features/invoice/types';

/** Puts tips onto a bill; the shifts hear of them from whoever took them. */
export const addTipPayments =
  (
    tipPayments: InvoicePayment[],
    invoiceNo: number,
    userShiftNo: number,
    posShiftNo: number,
  ): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const action = { type: 'Payment/ADD_TIP_PAYMENTS', tipPayments, invoiceNo, userShiftNo, posShiftNo } as const;
    dispatch(action);
  };
