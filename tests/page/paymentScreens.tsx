import { useState } from 'react';
import type { Root } from 'react-dom/client';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import type { ThemeVariant } from '@/components/theme/ThemeProvider';
import { ThemeProvider } from '@/components/theme/ThemeProvider';
import { store } from '@/core/store/holder';
import { setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { handleInvoiceSubmitOnClose } from '@/features/invoice/operations/submitInvoice';
import { InvoiceCloseModal } from '@/features/payment/closing/InvoiceCloseModal';
import { startPayment } from '@/features/payment/operations/startPayment';
import { PaymentModal } from '@/features/payment/PaymentModal';
import type { PaymentAmounts } from '@/features/payment/types';

/** As much of a bill's page as a payment needs. */
function BillPage({ invoiceNo }: { invoiceNo: number }) {
  const [isPaying, setPaying] = useState(true);
  const [paid, setPaid] = useState<PaymentAmounts | null>(null);
  const confirmPayment = (amounts: PaymentAmounts) => {
    if (amounts.endInvoice) setPaying(false);
    setPaid(amounts);
  };
  const leave = (amounts: PaymentAmounts, stay = false) => {
    setPaid(null);
    if (!stay) store.dispatch(handleInvoiceSubmitOnClose(invoiceNo, !!amounts.endInvoice, null));
  };
  return (
    <>
      <PaymentModal
        open={isPaying}
        invoiceNo={invoiceNo}
        setPaymentModalOpen={setPaying}
        confirmPayment={confirmPayment}
      />
      {paid && <InvoiceCloseModal invoiceNo={invoiceNo} amounts={paid} closePaymentConfirmation={leave} />}
    </>
  );
}

let root: Root | undefined;

/** Beside the till's own page: the payment of a bill, from the choice of how to pay to its end. */
export function openPayment(invoiceNo: number, variant: ThemeVariant = 'light'): void {
  root?.unmount();
  root = createRoot(document.body.appendChild(document.createElement('div')));
  setOpenInvoice(invoiceNo);
  void store.dispatch(startPayment({ invoiceNo }));
  root.render(
    <Provider store={store as unknown as ReduxStore}>
      <ThemeProvider variant={variant}>
        <BillPage invoiceNo={invoiceNo} />
      </ThemeProvider>
    </Provider>,
  );
}
