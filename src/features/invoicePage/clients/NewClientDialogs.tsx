/*
 * Two thin wrappers around the same client form, one for private and one for business clients.
 * Only the private one accepts data read from a card.
 */
import { CreateClientModal } from '@/features/crm/CreateClientModal';
import type { ClientOnCard } from '@/features/crm/reading/readClientFromCard';

interface NewClientProps {
  invoiceNo: number;
  onClose: () => void;
}

export const NewPrivateClient = ({ invoiceNo, onClose, read }: NewClientProps & { read?: ClientOnCard }) => (
  <CreateClientModal clientType="private" invoiceNo={invoiceNo} onClose={onClose} read={read} />
);

export const NewBusinessClient = ({ invoiceNo, onClose }: NewClientProps) => (
  <CreateClientModal clientType="business" invoiceNo={invoiceNo} onClose={onClose} />
);
