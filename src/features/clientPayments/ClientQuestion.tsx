/*
 * Lets the cashier search for a client and pays the invoice with that client's card, closing only
 * once the payment has begun.
 */
import { useDispatch } from '@/core/store/hooks';
import { ClientSearchModal } from '@/features/crm/ClientSearchModal';
import { useTermsQuestion } from '@/features/crm/terms/useTermsQuestion';
import type { PaymentQuestion } from '@/features/paymentTypes/waysOfPaying';
import { payWithCardOf } from './payWithClient';

/** Whose card pays? */
export function ClientQuestion({ invoice, paymentTypeId, onClose }: PaymentQuestion) {
  const dispatch = useDispatch();
  // `ask` goes into the payment, and `question` has to be rendered for the terms to be seen.
  const { ask, question } = useTermsQuestion();
  return (
    <>
      <ClientSearchModal
        onClose={onClose}
        onClientSelect={async (client, isByHand) => {
          if (await dispatch(payWithCardOf(invoice, client, paymentTypeId, isByHand, ask))) onClose();
        }}
      />
      {question}
    </>
  );
}
