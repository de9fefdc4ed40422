import { laterCode } from '@/core/utils/laterCode';
import { selectPayment } from '@/features/payment/selectors';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { generateInvoiceVornPayQr } from './operations/everyPay';

const view = laterCode(async () => (await import('./screens/EveryPayView')).EveryPayView);

/** Paid on the guest's own phone, under whichever type the back office keeps for that. */
export const everyPay: WayOfPaying = {
  typeId: (state) => {
    const { isActive, paymentTypeId } = selectPayment(state).everyPayConfig;
    return isActive ? paymentTypeId : null;
  },
  view: () => view,
  codeOnBill: generateInvoiceVornPayQr,
};
