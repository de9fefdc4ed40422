import { ChoiceTiles } from '@/components/dialogs/ChoiceTiles';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';

interface ClientCardActionModalProps {
  onClose: () => void;
  onRegisterServiceCard: () => void;
  onLoadCard: () => void;
}

/** A client is here with a card: to use a visit, or to put money on it? */
export function ClientCardActionModal({ onClose, onRegisterServiceCard, onLoadCard }: ClientCardActionModalProps) {
  return (
    <ConfirmModal
      visible
      title="labels.clients.cardActionTitle"
      onClose={onClose}
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
    >
      <ChoiceTiles
        choices={[
          { icon: 'person-add', label: 'labels.serviceCards.registerVisit', onPress: onRegisterServiceCard },
          { icon: 'cash-plus', label: 'labels.clients.topUpCard', onPress: onLoadCard },
        ]}
      />
    </ConfirmModal>
  );
}
