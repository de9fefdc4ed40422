import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { useReturning } from '@/features/payment/useReturning';
import { takerOf } from './cardDevice';
import type { PaidBill } from './operations/paymentsOfBill';
import { mayGoBack } from './operations/reversalPayments';
import { reverseCardPayment } from './operations/reverseCard';
import { PaymentsSearch, usePaymentChoice } from './PaymentsSearch';

interface CardPaymentCancellationModalProps {
  /** Its payments are listed at once; else the cashier looks a bill up. */
  invoice?: PaidBill;
  onCancel: () => void;
}

/** Gives a card payment back on the terminal that took it, also for a bill that was closed long ago. */
export function CardPaymentCancellationModal({ invoice, onCancel }: CardPaymentCancellationModalProps) {
  const dispatch = useDispatch();
  const { start, stop, isRunning, progress, failure } = useReturning();
  const isOnline = useSelector((state) => state.offline.online);
  const choice = usePaymentChoice(invoice);
  const { bill, selected } = choice;
  const confirm = async (): Promise<void> => {
    if (!bill || !selected) return;
    const { payments, closed } = bill;
    const device = takerOf(store.getState(), selected);
    const reversal = { payment: selected, payments, device, isBillOpen: !closed };
    if (await start((returning) => dispatch(reverseCardPayment(reversal, returning)))) onCancel();
  };
  const leave = isRunning ? stop : onCancel;
  return (
    <ConfirmModal
      visible
      title="labels.paymentCancellation.cardPaymentTitle"
      onClose={leave}
      onPrimaryPress={confirm}
      primaryDisabled={!selected || !isOnline || isRunning}
      onSecondaryPress={leave}
    >
      <PaymentsSearch
        {...choice}
        isRowDisabled={(payment) => !bill || !mayGoBack(store.getState(), payment, bill.payments)}
        isLoading={isRunning}
        progress={progress}
        error={failure}
      />
    </ConfirmModal>
  );
}
