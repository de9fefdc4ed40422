/*
 * Lets the cashier search for a company and starts a bank transfer in its name.
 */
import { useDispatch } from '@/core/store/hooks';
import { BusinessClientSearchModal } from '@/features/crm/BusinessClientSearchModal';
import type { PaymentQuestion } from '@/features/paymentTypes/waysOfPaying';
import { payByTransferOf } from './payWithClient';

/** Which company gets the bill? */
export function CompanyQuestion({ invoice, onClose }: PaymentQuestion) {
  const dispatch = useDispatch();
  return (
    <BusinessClientSearchModal
      onClose={onClose}
      onClientSelect={async (company) => {
        // False means that the company could not join the bill, so the search stays open for
        // another try.
        if (await dispatch(payByTransferOf(invoice, company))) onClose();
      }}
    />
  );
}
