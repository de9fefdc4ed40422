import { useEffect, useRef, useState } from 'react';
import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import { usePaymentPage } from '@/features/payment/entry/paymentPage';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';

const nothing = { paid: 0, currentPayment: 0, toPay: 0, toPayBack: 0, endInvoice: false };

/** The money has come by way of the back office. A bill that it settles ends with a cash payment of nothing. */
const end =
  (invoice: Invoice): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    if (invoice.closed || getToPaySum(invoice) > 0) return false;
    const { endInvoice } = await dispatch(processInvoicePayment(invoice, PaymentTypeId.cash, nothing));
    return endInvoice;
  };

/** Goes on once the guest has paid. A code for more than is due by now is no good: its view closes. */
export function usePaidByPhone(invoice: Invoice, sum: number, close: () => void): void {
  const dispatch = useDispatch();
  const { confirmPayment } = usePaymentPage();
  const { payments } = invoice;
  const [before] = useState(() => new Set(payments.map(({ rowId }) => rowId)));
  const isOver = useRef(false);
  const hasPaid = payments.some(({ rowId, paymentSum }) => paymentSum > 0 && !before.has(rowId));
  const isTooMuch = getToPaySum(invoice) < sum;

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for what has happened to the bill
  useEffect(() => {
    if (isOver.current || !(hasPaid || isTooMuch)) return;
    isOver.current = true;
    const goOn = async (): Promise<void> => {
      if (hasPaid) confirmPayment({ ...nothing, endInvoice: await dispatch(end(invoice)) });
      close();
    };
    goOn().catch((error) => {
      void addPosErrorLog(`Invoice ${invoice.invoiceNo} was paid on a phone, and stays open: ${error}`);
      close();
    });
  }, [hasPaid, isTooMuch]);
}
