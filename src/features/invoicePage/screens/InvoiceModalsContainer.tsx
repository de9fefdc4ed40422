import { InvoiceCloseModal } from '@/features/payment/closing/InvoiceCloseModal';
import { PaymentModal } from '@/features/payment/PaymentModal';
import { SuperUserLoginModal } from '@/features/waiter/SuperUserLoginModal';
import { ProductMissingInfoModal } from '../adding/ProductMissingInfoModal';
import { ChooseInvoiceToOpenModal } from '../leaving/ChooseInvoiceToOpenModal';
import { InvoiceVoidModal } from '../leaving/InvoiceVoidModal';
import { QuantityLimitPromptHost } from '../limits/QuantityLimitPromptHost';
import { useInvoicePageContext } from '../pageContext';
import { ProductNotFoundModal } from '../scanning/ProductNotFoundModal';
import { TableChoice } from './TableChoice';

/** The dialogs of the page. Each begins afresh when it opens. */
export function InvoiceModalsContainer() {
  const page = useInvoicePageContext((state) => ({
    invoiceNo: state.invoiceNo,
    paymentModalOpen: state.paymentModalOpen,
    setPaymentModalOpen: state.setPaymentModalOpen,
    confirmPayment: state.confirmPayment,
    paymentCompleteOpen: state.paymentCompleteOpen,
    closePaymentConfirmation: state.closePaymentConfirmation,
    invoiceVoidOpen: state.invoiceVoidOpen,
    superUserLoginModalOpen: state.superUserLoginModalOpen,
    setSuperUserLoginModalOpen: state.setSuperUserLoginModalOpen,
    chooseNextInvoiceModalOpen: state.chooseNextInvoiceModalOpen,
    request: state.productExtraInfoRequest,
    barcode: state.productNotFoundBarcode,
    setProductNotFoundBarcode: state.setProductNotFoundBarcode,
  }));
  const { invoiceNo, paymentCompleteOpen, request, barcode } = page;
  return (
    <>
      <PaymentModal
        open={page.paymentModalOpen}
        invoiceNo={invoiceNo}
        confirmPayment={page.confirmPayment}
        setPaymentModalOpen={page.setPaymentModalOpen}
      />
      {paymentCompleteOpen && (
        <InvoiceCloseModal
          invoiceNo={invoiceNo}
          amounts={paymentCompleteOpen}
          closePaymentConfirmation={page.closePaymentConfirmation}
        />
      )}
      <TableChoice />
      {page.invoiceVoidOpen && <InvoiceVoidModal />}
      {request && <ProductMissingInfoModal request={request} />}
      {page.superUserLoginModalOpen && <SuperUserLoginModal onClose={() => page.setSuperUserLoginModalOpen(false)} />}
      {barcode !== null && (
        <ProductNotFoundModal barcode={barcode} onClose={() => page.setProductNotFoundBarcode(null)} />
      )}
      {page.chooseNextInvoiceModalOpen && <ChooseInvoiceToOpenModal />}
      <QuantityLimitPromptHost />
    </>
  );
}
