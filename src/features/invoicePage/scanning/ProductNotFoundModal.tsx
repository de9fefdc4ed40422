import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';

interface ProductNotFoundModalProps {
  barcode: string;
  onClose: () => void;
}

/** A scanned code sells nothing here. It is there while it is open. */
export function ProductNotFoundModal({ barcode, onClose }: ProductNotFoundModalProps) {
  return (
    <ConfirmModal
      visible
      size="small"
      dismissable={false}
      title="labels.invoice.productNotFoundTitle"
      onClose={onClose}
      onPrimaryPress={onClose}
      primaryButtonLabel="labels.button.close"
    >
      <TranslatedText
        as="p"
        value="labels.invoice.productNotFoundMessage"
        i18nOptions={{ barcode }}
        textAlign="center"
      />
    </ConfirmModal>
  );
}
