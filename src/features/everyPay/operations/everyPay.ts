import { sendData, sendForAny } from '@/core/api/fetchData';
import type { ThunkAction } from '@/core/store/thunk';
import { systemClock } from '@/core/utils/clock';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { isInSync, submitWhatIsLeft } from '@/features/payment/operations/sync';

const SECOND = 1000;
/** How often a receipt asks whether the office has its bill, before it comes out without a code. */
const ATTEMPTS = 6;
const ATTEMPTS_PER_SUBMISSION = 5;

const pause = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => void systemClock.setTimeout(resolve, milliseconds));

/** True once the back office has the bill as it stands, or the bill has gone there for good. */
const untilInSync =
  (invoiceNo: number): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    for (let attempt = 0; attempt <= ATTEMPTS; attempt += 1) {
      const invoice = selectInvoice(getState(), invoiceNo);
      if (!invoice || isInSync(invoice)) return true;
      if (attempt % ATTEMPTS_PER_SUBMISSION === 0) dispatch(submitWhatIsLeft(invoiceNo));
      await pause(SECOND);
    }
    return false;
  };

const isPaid = (invoice: Invoice | undefined): boolean => !!invoice && (!!invoice.closed || getToPaySum(invoice) <= 0);

/** The text of the code by which the guest pays the bill on a phone; empty when there can't be one, or needn't. */
export const generateInvoiceVornPayQr =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>): ThunkAction<Promise<string>> =>
  async (dispatch, getState) => {
    const state = getState();
    if (!state.offline.online || isPaid(selectInvoice(state, invoiceNo))) return '';
    if (!(await dispatch(untilInSync(invoiceNo)))) return '';
    return (await sendForAny<string>('post', 'EveryPay/VornPayQrCode', { invoiceId: invoiceNo })) ?? '';
  };

/** Asks for a page on which the guest pays this amount of the bill. */
export const initiateEveryPayOneOffPayment = (
  invoiceNo: number,
  amount: number,
): Promise<{ paymentLink?: string } | null> => sendData('post', 'EveryPay/OneOffPayments', { invoiceNo, amount });
