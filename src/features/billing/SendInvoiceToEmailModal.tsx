import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { EmailInput } from '@/components/inputs/EmailInput';
import { isValidEmail } from '@/components/inputs/isValidEmail';
import { showToaster } from '@/core/toaster/toaster';
import { sendInvToEmail } from './operations/mailInvoice';

interface SendInvoiceToEmailModalProps {
  invoiceNo: number;
  onClose: () => void;
}

export function SendInvoiceToEmailModal({ invoiceNo, onClose }: SendInvoiceToEmailModalProps) {
  const [email, setEmail] = useState('');
  const [isSending, setSending] = useState(false);
  async function send(): Promise<void> {
    setSending(true);
    try {
      await sendInvToEmail(invoiceNo, email);
      showToaster('labels.posActions.invoiceSent', { type: 'success' });
      onClose();
    } catch {
      showToaster('labels.posActions.invoiceSendFailed', { type: 'error' });
      setSending(false);
    }
  }
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.invoice.sendInvoiceToEmailTitle"
      primaryDisabled={isSending || !isValidEmail(email)}
      primaryButtonProps={{ loading: isSending }}
      onPrimaryPress={send}
      secondaryDisabled={isSending}
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <EmailInput
        label="labels.clients.newFields.email"
        value={email}
        autoFocus
        onTextChange={(_name, text) => setEmail(text)}
      />
    </ConfirmModal>
  );
}
