import { service } from '@/core/services';
import { useDispatch } from '@/core/store/hooks';
import type { PaymentQuestion } from '@/features/paymentTypes/waysOfPaying';
import { payByTransferOf } from './payWithClient';

/** Which company gets the bill? */
export function CompanyQuestion({ invoice, onClose }: PaymentQuestion) {
  const dispatch = useDispatch();
  const BusinessClientSearch = service('paymentClients')?.BusinessClientSearch;
  return (
    BusinessClientSearch && (
      <BusinessClientSearch
        onClose={onClose}
        onChosen={async (company) => {
          const isPaying = await dispatch(payByTransferOf(invoice, company));
          if (isPaying) onClose();
          return isPaying;
        }}
      />
    )
  );
}
