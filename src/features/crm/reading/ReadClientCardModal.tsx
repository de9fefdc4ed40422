/*
 * Shows the dialog in which an identity card is read. `ReadClientCardModal` starts the reading
 * through `useCardReading` and hands the card that nobody has to `CardModal`, which only draws: a
 * spinner while that card is null, else the message and perhaps the button for a new client. The
 * reading begins on mount and is aborted on unmount, so the parent ends it by no longer rendering
 * the modal.
 */
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { ClientCard } from '@/features/clients/types';
import type { ClientOnCard } from './readClientFromCard';
import { useCardReading } from './useCardReading';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[40],
    padding: sizing.spacing[40],
  },
}));

interface UnknownCardModalProps {
  card: ClientOnCard | null;
  onCancel: () => void;
  /** Missing for those who may make no clients. */
  onCreateNewClient?: (card: ClientOnCard) => void;
}

/** Waits for a card, or says that nobody has the one that was read. */
export function CardModal({ card, onCancel, onCreateNewClient }: UnknownCardModalProps) {
  const styles = useStyles();
  return (
    <ConfirmModal
      visible
      size="small"
      dismissable={false}
      alwaysShowClose
      title="labels.clients.readCard"
      onClose={onCancel}
      testID="readClientCardModal"
    >
      <div className={styles.content} role="status">
        {!card && <Spinner size={83} />}
        {!card && <TranslatedText type="title" value="labels.clients.enterCardRequest" textAlign="center" />}
        {card && <TranslatedText accent="error" value="labels.clients.clientNotFoundFromIdCard" textAlign="center" />}
        {card && onCreateNewClient && (
          <Button
            type="secondary"
            label="labels.clients.createNewClientWithCardData"
            onPress={() => onCreateNewClient(card)}
          />
        )}
      </div>
    </ConfirmModal>
  );
}

/**
 * `card` is left out because it comes from the reading and not from the parent.
 */
interface ReadClientCardModalProps extends Omit<UnknownCardModalProps, 'card'> {
  onFound: (card: ClientCard) => unknown;
}

/** Reads an identity card and finds its client. It is there while it reads. */
export function ReadClientCardModal({ onFound, onCancel, onCreateNewClient }: ReadClientCardModalProps) {
  // `onCancel` also serves as `onFailed`: a failed lookup or a client who is not usable here ends
  // the dialog the same way as closing it does. A client who is found goes to `onFound`, and
  // `unknown` stays null.
  const { unknown } = useCardReading(onFound, onCancel);
  return <CardModal card={unknown} onCancel={onCancel} onCreateNewClient={onCreateNewClient} />;
}
