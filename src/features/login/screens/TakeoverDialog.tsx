/*
 * Asks for confirmation before this device takes over a cashpoint that is in use on another one.
 * The caller decides when it is open and what confirming does. Progress and failure are read from
 * the store, so the dialog follows the request without being told about it.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { cashpointTitle } from '@/features/cashpoint/rules/cashpointTitle';
import type { Cashpoint } from '@/features/cashpoint/types';

/**
 * Visibility is the caller's alone: neither a confirmation nor a failure closes the dialog from in
 * here.
 */
interface TakeoverDialogProps {
  visible: boolean;
  cashpoint: Cashpoint;
  onConfirm: () => void;
  /**
   * Serves the secondary button and the modal's own way of closing alike, so both count as a
   * refusal.
   */
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  body: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

/** Somebody may be selling on the other device right now. */
export function TakeoverDialog({ visible, cashpoint, onConfirm, onClose }: TakeoverDialogProps) {
  const styles = useStyles();
  // While the request runs, the primary button is disabled and shows it, which keeps a second
  // press from starting another. An error adds a line with the alert role, which screen readers
  // announce; the button works again once fetching has ended, so another try needs no reopening.
  const { deviceActivationFetching, deviceActivationError } = useSelector((state) => state.cashpoint);
  return (
    <ConfirmModal
      visible={visible}
      size="small"
      title="labels.deviceActivation.confirmTitle"
      primaryDisabled={deviceActivationFetching}
      primaryButtonProps={{ loading: deviceActivationFetching }}
      onPrimaryPress={onConfirm}
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <div className={styles.body}>
        <TranslatedText as="p" value="labels.deviceActivation.confirmOverride" accent="warning" textAlign="center" />
        <p>
          <TranslatedText value="labels.deviceActivation.confirmContent" textAlign="center" />
          <ThemedText fontWeight={600} textAlign="center">
            {cashpointTitle(cashpoint)}
          </ThemedText>
        </p>
        {deviceActivationError && (
          <TranslatedText value="labels.deviceActivation.failed" role="alert" accent="error" textAlign="center" />
        )}
      </div>
    </ConfirmModal>
  );
}
