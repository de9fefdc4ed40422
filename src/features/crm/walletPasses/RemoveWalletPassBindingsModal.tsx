/*
 * Asks which wallet pass binding to remove and removes it. The first binding is chosen from the
 * start, so a single one needs no list and the warning alone is shown; from two on, radio rows let
 * the user change the choice. After a successful removal the parent is told first and then asked
 * to close the dialog.
 */
import { useState } from 'react';
import { CheckRow } from '@/components/controls/CheckRow';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { WalletPassBinding } from '@/features/clients/operations/walletPasses';
import { removeWalletPassBinding } from '@/features/clients/operations/walletPasses';
import { passName } from './passNames';

interface RemoveWalletPassBindingsModalProps {
  walletPassBindings: readonly WalletPassBinding[];
  onClose: () => void;
  /** A binding has gone. */
  onConfirm: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/** Lets a client take the card in their phone over to another account. It is there while it is open. */
export function RemoveWalletPassBindingsModal({
  walletPassBindings,
  onClose,
  onConfirm,
}: RemoveWalletPassBindingsModalProps) {
  const styles = useStyles();
  // Read only when the dialog mounts: a list that changes later does not move the choice. An empty
  // list gives undefined, which disables the primary button.
  const [chosen, choose] = useState(walletPassBindings[0]?.id);
  const remove = async (): Promise<void> => {
    if (chosen === undefined) return;
    try {
      await removeWalletPassBinding(chosen);
      // Reached only once the removal has succeeded. The order lets the parent start its reload
      // before it takes the dialog away.
      onConfirm();
      onClose();
    } catch (error) {
      // The error ends here and `onClose` is skipped, so the dialog stays open with the same
      // choice.
      void addPosErrorLog(`A wallet pass stays bound: ${error}`);
    }
  };
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.clients.removeWalletPassBindings"
      primaryDisabled={chosen === undefined}
      onPrimaryPress={remove}
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={onClose}
      onClose={onClose}
      testID="removeWalletPassBindingsModal"
    >
      <div className={styles.content}>
        {walletPassBindings.length > 1 && (
          <div role="radiogroup">
            {walletPassBindings.map(({ id, templateType }) => (
              <CheckRow
                key={id}
                translateLabel={false}
                label={passName(templateType, `ID: ${templateType}`)}
                checked={id === chosen}
                value={id}
                onChange={choose}
              />
            ))}
          </div>
        )}
        <TranslatedText textAlign="start" value="labels.clients.removeWalletPassBindingWarning" accent="error" />
      </div>
    </ConfirmModal>
  );
}
