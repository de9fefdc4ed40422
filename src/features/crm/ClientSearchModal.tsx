import { useCallback } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { ClientCard } from '@/features/clients/types';
import type { PlainTranslationKey } from '@/translations/key';
import { ClientCardSearchModal } from './ClientCardSearchModal';

interface ClientSearchModalProps {
  onClose: () => void;
  /** `isByHand` when the client was picked from a list, not read from a card. */
  onClientSelect: (client: ClientCard, isByHand: boolean) => unknown;
  selectedClientId?: number | null;
  title?: PlainTranslationKey;
}

const useStyles = makeThemedStyles({ content: { display: 'flex', height: 'min(60vh, 560px)' } });

/** Looks for somebody with a card, for whatever needs one. It is there while it is open. */
export function ClientSearchModal({
  onClose,
  title = 'labels.clients.searchPageTitle',
  ...search
}: ClientSearchModalProps) {
  const styles = useStyles();
  const close = useCallback(() => onClose(), [onClose]);
  return (
    <ConfirmModal visible title={title} scrollContent={false} onClose={close} testID="clientSearchModal">
      <div className={styles.content}>
        <ClientCardSearchModal {...search} />
      </div>
    </ConfirmModal>
  );
}
