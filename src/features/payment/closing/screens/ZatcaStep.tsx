/*
 * Shows the state of a bill's signature: an error when offline, a spinner while the bill is synced
 * or signed, then the outcome with its messages. It only displays what the invoice and the
 * `signing` prop hold and starts no request itself. A QR code on the bill counts as signed and
 * takes precedence over the other states.
 */
import { Icon } from '@/components/icons/Icon';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { isSigned } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { isDirty } from '@/features/invoice/rules/mergeInvoices';
import type { CloseStepProps } from '../closeSteps';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  status: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[40] },
  signed: {
    borderRadius: sizing.borderRadius.md,
    width: isMobile ? '100%' : 360,
    padding: sizing.spacing[50],
    background: colors.button.success.background,
  },
  message: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

/** How far the bill is with the tax office. */
export function ZatcaStep({ invoice, signing: { isRunning, result } }: CloseStepProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const isOnline = useSelector((state) => state.offline.online);
  // With a QR code there is nothing to wait for. Otherwise the bill must have reached the server,
  // have no local changes left and have no signature request running; a synced bill with one later
  // edit is not ready.
  const isReady = !!invoice.zatcaQr || (invoice.own.synced && !isDirty(invoice) && !isRunning);
  // Comes before the waiting state, since an unsynced bill would otherwise show a spinner with no
  // connection to end it. A bill with a QR code passes even offline.
  if (!isOnline && !invoice.zatcaQr) {
    return (
      <TranslatedText value="labels.zatca.cantSignOffline" type="title" size="lg" accent="error" textAlign="center" />
    );
  }
  // If no request is running, what is left to wait for is the sync, hence the second text.
  if (!isReady) {
    return (
      <div className={styles.status} role="status">
        <Spinner size="large" />
        <TranslatedText value={isRunning ? 'labels.zatca.signing' : 'labels.zatca.syncingDataWithServer'} />
      </div>
    );
  }
  // The three parts are independent: a signed bill can show warnings below the green box, and
  // errors and warnings can stand together. The QR code is enough for the box when `result` is
  // empty, as when the dialog opens on a bill signed before.
  return (
    <div className={styles.status} role="status">
      {(isSigned(result) || !!invoice.zatcaQr) && (
        <div className={styles.signed}>
          <TranslatedText
            value="labels.zatca.documentSigned"
            type="title"
            size="lg"
            accent="white"
            fontWeight={600}
            textAlign="center"
          />
        </div>
      )}
      {result?.errorMessages && (
        <div className={styles.message}>
          <Icon name="error-outline" />
          <ThemedText textAlign="start" accent="error" fontWeight={600}>
            {result.errorMessages}
          </ThemedText>
        </div>
      )}
      {result?.warningMessages && (
        <div className={styles.message}>
          <Icon name="warning-outline" />
          <ThemedText textAlign="start" accent="warning">
            {result.warningMessages}
          </ThemedText>
        </div>
      )}
    </div>
  );
}

/** Without a valid certificate no bill can end here. */
export function NotOnboardedStep() {
  return (
    <TranslatedText
      value="labels.zatca.posNotOnboardedSubtitle"
      type="title"
      size="lg"
      accent="error"
      textAlign="center"
    />
  );
}
