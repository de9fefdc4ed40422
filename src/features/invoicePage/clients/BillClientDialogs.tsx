/*
 * Holds the dialogs through which a client gets onto a bill: the client screen, the card reader,
 * and the notice for a card nobody has. All three take the same props and share one hook that
 * leads on to the form for a new client.
 */
import { useState } from 'react';
import { useSelector } from '@/core/store/hooks';
import { ClientCrmScreen } from '@/features/crm/ClientCrmScreen';
import { CardModal, ReadClientCardModal } from '@/features/crm/reading/ReadClientCardModal';
import type { ClientOnCard } from '@/features/crm/reading/readClientFromCard';
import { useClientSelection } from '@/features/crm/useClientSelection';
import { ClientCardTopUpModal } from '@/features/topUps/ClientCardTopUpModal';
import { selectMayTopUp } from '@/features/topUps/selectors';
import { selectRights } from '@/features/waiter/selectors';
import type { PageSetters } from '../page/setters';

interface BillClientDialogProps {
  invoiceNo: number;
  onClose: () => void;
  openDialog: PageSetters['openDialog'];
}

/** Opens the form for a new client; what was read from a card stands in it already. Missing for those who may make none. */
function useCreateClient({ onClose, openDialog }: BillClientDialogProps) {
  const mayCreate = useSelector((state) => !!selectRights(state).AddOrChangeClient);
  // Callers pass this undefined on as the handler. The selector above has run by then, so the
  // order of hooks stays the same whether or not the right is there.
  if (!mayCreate) return undefined;
  return (read?: ClientOnCard) => {
    // Closes first and opens second, so the close is over before there is a new dialog it could
    // affect.
    onClose();
    openDialog('newPrivateClient', { read });
  };
}

export function BillClientScreen(props: BillClientDialogProps & { startsWithCamera?: boolean }) {
  const { invoiceNo, onClose, startsWithCamera } = props;
  const onCreateClient = useCreateClient(props);
  const mayTopUp = useSelector(selectMayTopUp);
  // The id of the client card being topped up; null means that the top-up dialog is closed.
  const [toppedUp, topUp] = useState<number | null>(null);
  const onTopUp = mayTopUp ? topUp : undefined;
  return (
    <>
      <ClientCrmScreen {...{ invoiceNo, onClose, startsWithCamera, onCreateClient, onTopUp }} />
      {toppedUp && <ClientCardTopUpModal initialClientCardId={toppedUp} onClose={() => topUp(null)} />}
    </>
  );
}

/** Puts whoever's identity card is read onto the bill. */
export function ReadBillClient(props: BillClientDialogProps) {
  const onCreateNewClient = useCreateClient(props);
  // `question` has to be drawn next to the reader, or whatever `take` asks would not be seen.
  const { take, question } = useClientSelection(props.invoiceNo);
  return (
    <>
      <ReadClientCardModal
        onCancel={props.onClose}
        onFound={async (card) => {
          // The dialog stays until `take` has settled, because closing it earlier could remove the
          // question as well. If `take` fails, onClose isn't reached.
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
