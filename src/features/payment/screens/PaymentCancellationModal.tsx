import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import type { InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { useTranslate } from '@/translations/useTranslate';
import { usePaidBill } from '../entry/paymentPage';
import { giveBack, isPaymentDeletable } from '../operations/giveBack';
import { useReturning } from '../useReturning';

interface PaymentCancellationModalProps {
  isVisible: boolean;
  onClose: () => void;
  payment: InvoicePayment;
}

/** Asks before a payment goes back to the guest, and waits until it has. */
export function PaymentCancellationModal({ isVisible, onClose, payment }: PaymentCancellationModalProps) {
  const dispatch = useDispatch();
  const translate = useTranslate();
  const { invoice } = usePaidBill();
  const { start, stop, isRunning, progress, failure } = useReturning();
  const isPossible = useSelector((state) => isPaymentDeletable(state, payment));
  // The back office has the payment, and others may be settling the same bill. No terminal gives money back without its bank.
  const isBound = invoice.own.synced || !!paymentFacts(payment.paymentType).runsOnTerminal;
  const isOutOfReach = useSelector((state) => !state.offline.online) && isBound;
  const title = translate('labels.paymentCancellation.paymentCancelConfirmation', {
    invoiceNo: `${invoice.invoiceNo}`,
    paymentSum: payment.paymentSum ? moneyText(payment.paymentSum) : '-',
  });
  const confirm = async () => {
    if (await start((returning) => dispatch(giveBack(payment, returning)))) onClose();
  };
  const leave = isRunning ? stop : onClose;
  return (
    <ConfirmModal
      visible={isVisible}
      title={title}
      translateTitle={false}
      size="small"
      onClose={leave}
      onPrimaryPress={confirm}
      primaryDisabled={isOutOfReach || !isPossible || isRunning}
      onSecondaryPress={leave}
    >
      {isOutOfReach && !failure && (
        <TranslatedText value="labels.paymentCancellation.offlineError" accent="error" size="lg" textAlign="center" />
      )}
      {(failure || progress) && (
        <ThemedText accent={failure ? 'error' : 'secondary'} size="lg" textAlign="center">
          {failure || progress}
        </ThemedText>
      )}
    </ConfirmModal>
  );
}
