/*
 * Dialog that runs the diagnostics of the payment SDK on request and shows the outcome. The user
 * first decides whether the host is to be contacted as well, then starts the run, which leaves
 * either a diagnosis or an error text in one state object. The diagnosis is laid out as labelled
 * rows, where an empty value drops its row, followed by the issues reported.
 */
import dayjs from 'dayjs';
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { SettingSwitchRow } from '@/components/rows/SettingSwitchRow';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import type { Diagnosis } from '@/features/terminals/nexo/diagnosis';
import type { SdkProvider } from '@/features/terminals/sdk/lifecycle';
import { runDiagnostics } from '@/features/terminals/sdk/trial';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  row: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[20] },
}));

/**
 * Turns the SDK's status words into translated texts. A word that isn't listed here is shown as it
 * came, so a new status stays visible.
 */
const ATTESTATION: ReadonlyMap<string, PlainTranslationKey> = new Map([
  ['Valid', 'labels.hardware.diagnosticsAttestationStatusValid'],
  ['Rejected', 'labels.hardware.diagnosticsAttestationStatusRejected'],
  ['Failed', 'labels.hardware.diagnosticsAttestationStatusFailed'],
  ['Expired', 'labels.hardware.diagnosticsAttestationStatusExpired'],
]);

function Row({ label, value }: { label: PlainTranslationKey; value: string }) {
  const styles = useStyles();
  // The rows rely on this: callers pass an empty text for whatever is unknown or wasn't asked, and
  // no label is left standing alone.
  if (!value) return null;
  return (
    <div className={styles.row}>
      <TranslatedText value={label} fontWeight={700} />
      <ThemedText>{value}</ThemedText>
    </div>
  );
}

function Result({ diagnosis, withHost }: { diagnosis: Diagnosis; withHost: boolean }) {
  const translate = useTranslate();
  const { attestationStatus, isHostReachable, sdkExpiry, issues } = diagnosis;
  const attestation = ATTESTATION.get(attestationStatus);
  // An undefined answer means that there is none, while false is a real answer and shows as no.
  // The switch counts as it stands now, so turning it off after a run hides the row.
  const isAsked = withHost && isHostReachable !== undefined;
  // An undefined answer would read as no here, so this text may only be used together with
  // isAsked.
  const reachable = translate(isHostReachable ? 'labels.hardware.diagnosticsYes' : 'labels.hardware.diagnosticsNo');
  // An empty expiry skips the formatting and reaches Row as it is. Otherwise 9 March 2025 shows as
  // 09.03.2025.
  return (
    <>
      <Row
        label="labels.hardware.diagnosticsAttestationStatus"
        value={attestation ? translate(attestation) : attestationStatus}
      />
      <Row label="labels.hardware.diagnosticsSdkExpiry" value={sdkExpiry && dayjs(sdkExpiry).format('DD.MM.YYYY')} />
      <Row label="labels.hardware.diagnosticsUnconfirmedBatchCount" value={diagnosis.unconfirmedBatchCount} />
      <Row label="labels.hardware.diagnosticsHostReachable" value={isAsked ? reachable : ''} />
      <Row label="labels.hardware.diagnosticsPoiStatus" value={diagnosis.globalStatus} />
      <Row label="labels.hardware.diagnosticsForwardAttemptStatus" value={diagnosis.forwardAttemptStatus} />
      {issues.map(({ name, message }) => (
        <div key={name}>
          <ThemedText fontWeight={700}>{name}</ThemedText>
          <ThemedText>{message}</ThemedText>
        </div>
      ))}
    </>
  );
}

interface AdyenSdkDiagnosticsModalProps {
  provider: SdkProvider;
  softposConfigAddress?: string;
  onClose: () => void;
}

/** How the payment software of this device is, as it tells itself. */
export function AdyenSdkDiagnosticsModal({ provider, softposConfigAddress, onClose }: AdyenSdkDiagnosticsModalProps) {
  const styles = useStyles();
  // While a run is going, both the button and the host switch are disabled, so the choice can't
  // change under a run that has begun.
  const { run, isRunning } = useRunGuard();
  const [withHost, setWithHost] = useState(false);
  // One object for both outcomes, replaced as a whole, so an error and a diagnosis never show side
  // by side. Empty means that nothing has been run yet or that a run is still going.
  const [found, setFound] = useState<{ diagnosis?: Diagnosis; error?: string }>({});
  const diagnose = async (): Promise<void> => {
    // Takes the previous outcome off the screen first, so it can't be mistaken for that of the new
    // run.
    setFound({});
    // Both outcomes are handled in the one call, which turns a rejection into a text in the dialog
    // instead of passing it on to the guard.
    await runDiagnostics(provider, { address: softposConfigAddress, withHost }).then(
      (diagnosis) => setFound({ diagnosis }),
      (error) => setFound({ error: messageOf(error) }),
    );
  };
  return (
    <ConfirmModal
      visible
      title="labels.hardware.runDiagnostics"
      onClose={onClose}
      primaryButtonLabel="labels.hardware.runDiagnosticsAction"
      primaryDisabled={isRunning}
      onPrimaryPress={() => run(diagnose)}
      secondaryButtonLabel="labels.button.close"
      onSecondaryPress={onClose}
    >
      <div className={styles.content}>
        <SettingSwitchRow
          label="labels.hardware.connectToAdyen"
          hint="labels.hardware.connectToAdyenDescription"
          isSelected={withHost}
          disabled={isRunning}
          handleChange={setWithHost}
        />
        {found.error && <ThemedText accent="error">{found.error}</ThemedText>}
        {found.diagnosis && <Result diagnosis={found.diagnosis} withHost={withHost} />}
      </div>
    </ConfirmModal>
  );
}
