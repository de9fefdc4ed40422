/*
 * Asks who pays and hands the answer to the matching payment operation: a company for a bank
 * transfer, a client with a card for every other type. The search windows come from a service, and
 * without it nothing is drawn.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import { service } from '@/core/services';
import { useDispatch } from '@/core/store/hooks';
import type { Invoice } from '@/features/invoice/types';
import { payByTransferOf, payWithCardOf } from '../operations/payingClient';

interface ClientChoiceProps {
  invoice: Invoice;
  paymentTypeId: number;
  onClose: () => void;
}

/** Some ways to pay need to know who pays. */
export function ClientChoice({ invoice, paymentTypeId, onClose }: ClientChoiceProps) {
  const dispatch = useDispatch();
  const clients = service('paymentClients');
  if (!clients) return null;
  // Closes only after a payment that went through, so the search stays open for another choice
  // otherwise. The result also goes back to the search window.
  const closeWhenDone = (isDone: boolean): boolean => {
    if (isDone) onClose();
    return isDone;
  };
  if (paymentTypeId === PaymentTypeId.bankTransfer) {
    const { BusinessClientSearch } = clients;
    return (
      <BusinessClientSearch
        onClose={onClose}
        onChosen={async (company) => closeWhenDone(await dispatch(payByTransferOf(invoice, company)))}
      />
    );
  }
  const { ClientSearchModal } = clients;
  return (
    <ClientSearchModal
      title="labels.clients.searchPageTitle"
      onClose={onClose}
      onChosen={async (client, isByHand) =>
        closeWhenDone(await dispatch(payWithCardOf(invoice, client, paymentTypeId, isByHand)))
      }
    />
  );
}
