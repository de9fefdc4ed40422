import { selectPayment } from '@/features/payment/selectors';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { generateInvoiceVornPayQr } from './operations/everyPay';

/** Paid on the guest's own phone, under whichever type the back office keeps for that. This till can't ask for it yet. */
export const everyPay: WayOfPaying = {
  typeId: (state) => {
    const { isActive, paymentTypeId } = selectPayment(state).everyPayConfig;
    return isActive ? paymentTypeId : null;
  },
  codeOnBill: generateInvoiceVornPayQr,
};
