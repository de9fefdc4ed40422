/*
 * Uses one table dialog for two questions kept as separate flags in the page context, and tells it
 * through isEditTable which of them is meant.
 */
import { ChooseTableModal } from '@/features/tables/ChooseTableModal';
import { useInvoicePageContext } from '../pageContext';

/** Where the guests move to, or where those of the next bill sit. */
export function TableChoice() {
  const { setEditTableOpen, setAskNewInvoiceTableOpen, ...page } = useInvoicePageContext((state) => ({
    invoiceNo: state.invoiceNo,
    open: state.editTableOpen || state.askNewInvoiceTableOpen,
    isEditTable: state.editTableOpen,
    createNewInvoice: state.createNewInvoice,
    setForcedSalePriceGid: state.setForcedSalePriceGid,
    setEditTableOpen: state.setEditTableOpen,
    setAskNewInvoiceTableOpen: state.setAskNewInvoiceTableOpen,
  }));
  // Both flags are cleared because `open` is true while either is set; one left behind would keep
  // the dialog up.
  const close = (): void => {
    setEditTableOpen(false);
    setAskNewInvoiceTableOpen(false);
  };
  return <ChooseTableModal {...page} onClose={close} />;
}
