import { useSelector } from '@/core/store/hooks';
import { isInvoiceClient } from '@/features/clients/rules/invoiceClient';
import type { SelectedClient } from '@/features/clients/types';
import { selectInvoice } from '@/features/invoice/selectors';

/** The client of a bill as the back office has them; null while they aren't read. */
export const useClientCard = (invoiceNo: number): SelectedClient | null =>
  useSelector((state) => {
    const invoice = selectInvoice(state, invoiceNo);
    const { selectedClient } = state.clientCards;
    return invoice && isInvoiceClient(selectedClient, invoice) ? selectedClient : null;
  });
