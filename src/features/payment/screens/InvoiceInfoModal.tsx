import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SumLines } from './SumLines';

interface InvoiceInfoModalProps {
  isVisible: boolean;
  onClose: () => void;
}

/** On a phone: what the total of the bill is made of. */
export function InvoiceInfoModal({ isVisible, onClose }: InvoiceInfoModalProps) {
  return (
    <ConfirmModal visible={isVisible} title="labels.invoice.invoiceInfo" size="small" onClose={onClose}>
      <SumLines />
    </ConfirmModal>
  );
}
