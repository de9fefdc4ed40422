/*
 * Switches a dialog between a live camera and a card with the verdict on the last ticket, driven
 * wholly by the control it is given. A scan starts a check, which takes the camera away and shows
 * a spinner under a neutral band. The result then colours the band and fills in the facts.
 * Clearing the result brings the camera back for the next ticket.
 */
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { CameraBarcodeScanner } from '@/features/devices/camera/CameraBarcodeScanner';
import type { PlainTranslationKey } from '@/translations/key';
import type { TicketControl } from '../useTicketControl';
import { TicketFacts } from './TicketFacts';

/**
 * These names are also keys of the styles and of the titles, so a new verdict needs an entry in
 * both.
 */
type Verdict = 'checking' | 'good' | 'bad';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => {
  const band = { padding: sizing.spacing[40], textAlign: 'center' } as const;
  return {
    camera: { display: 'flex', height: isMobile ? 300 : 500 },
    card: {
      overflow: 'hidden',
      border: `1px solid ${colors.border.medium}`,
      borderRadius: sizing.borderRadius.md,
    },
    checking: { ...band, background: colors.backgroundColors.grayMedium, color: colors.font.primary },
    good: { ...band, background: colors.backgroundColors.success, color: colors.font.onSuccessBackground },
    bad: { ...band, background: colors.backgroundColors.error, color: colors.font.white },
    body: { display: 'flex', justifyContent: 'center', padding: sizing.spacing[50] },
    next: { marginTop: sizing.spacing[40], width: '100%' },
  };
});

const TITLES: Record<Verdict, PlainTranslationKey> = {
  checking: 'labels.voucher.checking',
  good: 'labels.voucher.ticketValid',
  bad: 'labels.voucher.ticketInvalid',
};

interface TicketValidationModalProps {
  /** That of the entrance: a ticket that is in work there isn't used again here. */
  control: TicketControl;
  /**
   * Closing is left to the parent, which mounts this dialog and also drops the result.
   */
  onClose: () => void;
}

/** Checks and uses whatever ticket is held to the camera, or to the scanner meanwhile. It is there while it is open. */
export function TicketValidationModal({ control, onClose }: TicketValidationModalProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const { checked, isChecking, scan, clear } = control;
  // A running check comes first, since there is no result to judge yet. With neither a check nor a
  // result this would say good, but then the camera is shown and the verdict isn't used.
  const verdict: Verdict = isChecking ? 'checking' : checked?.refusal ? 'bad' : 'good';
  // The camera is mounted only while there is nothing to show, so it reads no further codes while
  // a verdict is on screen. A check that fails without a result also ends up here with the camera
  // back.
  return (
    <ConfirmModal visible title="labels.voucher.validateTicket" onClose={onClose}>
      {!checked && !isChecking ? (
        <div className={styles.camera}>
          <CameraBarcodeScanner onScan={scan} isAutoCloseNeeded={false} />
        </div>
      ) : (
        <>
          <section className={styles.card} aria-live="assertive">
            <div className={styles[verdict]}>
              <TranslatedText value={TITLES[verdict]} accent="inherit" fontWeight={600} size="lg" />
            </div>
            <div className={styles.body}>{checked ? <TicketFacts {...checked} /> : <Spinner />}</div>
          </section>
          <Button label="labels.voucher.validateNext" disabled={isChecking} onPress={clear} style={styles.next} />
        </>
      )}
    </ConfirmModal>
  );
}
