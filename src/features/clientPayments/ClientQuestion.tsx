import { service } from '@/core/services';
import { useDispatch } from '@/core/store/hooks';
import type { PaymentQuestion } from '@/features/paymentTypes/waysOfPaying';
import { payWithCardOf } from './payWithClient';

/** Whose card pays? */
export function ClientQuestion({ invoice, paymentTypeId, onClose }: PaymentQuestion) {
  const dispatch = useDispatch();
  const ClientSearchModal = service('paymentClients')?.ClientSearchModal;
  return (
    ClientSearchModal && (
      <ClientSearchModal
        title="labels.clients.searchPageTitle"
        onClose={onClose}
        onChosen={async (client, isByHand) => {
          const isPaying = await dispatch(payWithCardOf(invoice, client, paymentTypeId, isByHand));
          if (isPaying) onClose();
          return isPaying;
        }}
      />
    )
  );
}
