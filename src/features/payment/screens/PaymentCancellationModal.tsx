import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import type { InvoicePayment } from '@/features/invoice/types';
import { useTranslate } from '@/translations/useTranslate';
import { cancelInvoicePayment } from '../operations/cancelInvoicePayment';
import { usePaidBill } from './paymentPage';

interface PaymentCancellationModalProps {
  isVisible: boolean;
  onClose: () => void;
  payment: InvoicePayment;
}

/** Asks before a payment goes back to the guest. */
export function PaymentCancellationModal({ isVisible, onClose, payment }: PaymentCancellationModalProps) {
  const dispatch = useDispatch();
  const translate = useTranslate();
  const { invoice } = usePaidBill();
  // The back office has the payment, and others may be settling the same bill.
  const isOutOfReach = useSelector((state) => !state.offline.online) && invoice.synced;
  const title = translate('labels.paymentCancellation.paymentCancelConfirmation', {
    invoiceNo: `${invoice.invoiceNo}`,
    paymentSum: payment.paymentSum ? moneyText(payment.paymentSum) : '-',
  });
  const confirm = async () => {
    const cancelled = dispatch(cancelInvoicePayment(invoice, payment));
    onClose();
    await cancelled;
  };
  return (
    <ConfirmModal
      visible={isVisible}
      title={title}
      translateTitle={false}
      size="small"
      onClose={onClose}
      onPrimaryPress={confirm}
      primaryDisabled={isOutOfReach}
      onSecondaryPress={onClose}
    >
      {isOutOfReach && (
        <TranslatedText value="labels.paymentCancellation.offlineError" accent="error" size="lg" textAlign="center" />
      )}
    </ConfirmModal>
  );
}
