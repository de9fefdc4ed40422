import { useDispatch } from '@/core/store/hooks';
import { addPrivateClientToStore } from '@/features/clients/actions';
import { NO_CARD } from '@/features/clients/rules/noCard';
import { ClientCrmScreen } from '@/features/crm/ClientCrmScreen';
import { CardModal, ReadClientCardModal } from '@/features/crm/reading/ReadClientCardModal';
import type { ClientOnCard } from '@/features/crm/reading/readClientFromCard';
import { useClientSelection } from '@/features/crm/useClientSelection';
import type { InvoiceActions } from '@/features/functionPanel/types';
import { useMayCreateClients } from './useMayCreateClients';

interface BillClientDialogProps {
  invoiceNo: number;
  onClose: () => void;
  invoiceActionButtonTriggers: Partial<InvoiceActions>;
}

/** Opens the form for a new client; what was read from a card stands in it already. Missing where there is no form. */
function useCreateClient({ onClose, invoiceActionButtonTriggers }: BillClientDialogProps) {
  const dispatch = useDispatch();
  const mayCreate = useMayCreateClients();
  const { createPrivateClient } = invoiceActionButtonTriggers;
  if (!mayCreate || !createPrivateClient) return undefined;
  return (card?: ClientOnCard) => {
    if (card) dispatch(addPrivateClientToStore({ ...NO_CARD, ...card, clientCardId: null }));
    onClose();
    createPrivateClient();
  };
}

export function BillClientScreen(props: BillClientDialogProps & { startsWithCamera?: boolean }) {
  const { invoiceNo, onClose, startsWithCamera } = props;
  const onCreateClient = useCreateClient(props);
  return <ClientCrmScreen {...{ invoiceNo, onClose, startsWithCamera, onCreateClient }} />;
}

/** Puts whoever's identity card is read onto the bill. */
export function ReadBillClient(props: BillClientDialogProps) {
  const onCreateNewClient = useCreateClient(props);
  const { take, question } = useClientSelection(props.invoiceNo);
  return (
    <>
      <ReadClientCardModal
        onCancel={props.onClose}
        onFound={async (card) => {
          await take(card);
          props.onClose();
        }}
        onCreateNewClient={onCreateNewClient}
      />
      {question}
    </>
  );
}

/** A card was read that nobody has. */
export function UnknownBillClient(props: BillClientDialogProps & { card: ClientOnCard }) {
  return <CardModal card={props.card} onCancel={props.onClose} onCreateNewClient={useCreateClient(props)} />;
}
