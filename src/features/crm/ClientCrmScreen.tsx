/*
 * Shows the client of a bill or the search for one, as the bill in the store has it at that
 * moment. A client who is put on the bill or taken off swaps the view by itself.
 */
import { useSelector } from '@/core/store/hooks';
import { selectInvoice } from '@/features/invoice/selectors';
import { ClientCardDrawer } from './card/ClientCardDrawer';
import type { ClientOnCard } from './reading/readClientFromCard';
import { ClientSearchPage } from './screens/ClientSearchPage';

interface ClientCrmScreenProps {
  invoiceNo: number;
  onClose: () => void;
  /** Missing where nobody may put money on cards. */
  onTopUp?: (clientCardId: number) => void;
  startsWithCamera?: boolean;
  onCreateClient?: (card?: ClientOnCard) => void;
}

/** The client of a bill, or the search for one. */
export function ClientCrmScreen({ invoiceNo, onClose, onTopUp, ...search }: ClientCrmScreenProps) {
  const hasClient = useSelector((state) => {
    // A bill that isn't in the store counts as one without a client, which leads to the search.
    const { clientCardId, transferClientId } = selectInvoice(state, invoiceNo) ?? {};
    return !!clientCardId || !!transferClientId;
  });
  if (hasClient) return <ClientCardDrawer {...{ invoiceNo, onClose, onTopUp }} />;
  return <ClientSearchPage invoiceNo={invoiceNo} onClose={onClose} {...search} />;
}
