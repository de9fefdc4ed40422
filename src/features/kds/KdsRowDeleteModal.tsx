import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TextInput } from '@/components/inputs/TextInput';
import { useTranslate } from '@/translations/useTranslate';

const LONGEST_REASON = 250;

interface KdsRowDeleteModalProps {
  productName: string;
  handleClose: () => void;
  handleConfirm: (reason: string) => void;
}

/** The kitchen has the order already: why is it taken back? */
export function KdsRowDeleteModal({ productName, handleClose, handleConfirm }: KdsRowDeleteModalProps) {
  const translate = useTranslate();
  const [reason, setReason] = useState('');
  return (
    <ConfirmModal
      visible
      size="small"
      title={translate('labels.kds.kdsRowDeleteConfirmation', { productName })}
      translateTitle={false}
      onClose={handleClose}
      onSecondaryPress={handleClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={() => handleConfirm(reason)}
      primaryButtonLabel="labels.button.yes"
      primaryDisabled={!reason.trim()}
    >
      <TextInput
        label="labels.voiding.voidComment"
        value={reason}
        onTextChange={(_property, text) => setReason(text)}
        maxLength={LONGEST_REASON}
        autoFocus
        selectTextOnFocus
      />
    </ConfirmModal>
  );
}
