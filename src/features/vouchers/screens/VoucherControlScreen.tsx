/*
 * Lets staff check tickets by typing a number, by a barcode scanner or by the camera dialog, with
 * one control behind all three. A typed number is only looked up, and a button then uses the
 * ticket; a scanned one is checked and used in one go. The control holds the result and lets one
 * piece of work run at a time, while this screen keeps the typed text and whether the camera is
 * open.
 */
import { useContext, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TextInput } from '@/components/inputs/TextInput';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { Badge } from '@/components/small/Badge';
import { Spinner } from '@/components/small/Spinner';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import { useTranslate } from '@/translations/useTranslate';
import { tellOfTicket } from '../operations/checkTicket';
import type { TicketControl } from '../useTicketControl';
import { useTicketControl } from '../useTicketControl';
import { TicketFacts } from './TicketFacts';
import { TicketValidationModal } from './TicketValidationModal';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    padding: isMobile ? 0 : `0 ${sizing.spacing[60]}px ${sizing.spacing[60]}px`,
  },
  content: {
    display: 'flex',
    flexDirection: 'column',
    flex: 1,
    gap: sizing.spacing[40],
    minHeight: 0,
    padding: isMobile ? sizing.spacing[30] : 0,
  },
  entry: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30], maxWidth: 720 },
  field: { flex: 1 },
  result: { flex: 1, maxWidth: 720, overflowY: 'auto' },
  card: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[40],
    border: `1px solid ${colors.border.medium}`,
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[50],
    background: colors.backgroundColors.lighter,
  },
  state: { alignSelf: 'flex-start' },
}));

/**
 * Shows one state at a time: a spinner during a check, nothing before the first one, then the
 * card. The button to use the ticket appears only when there is a ticket that is neither refused
 * nor used already.
 */
function Result({ checked, isChecking, isUsing, use }: TicketControl) {
  // The card and the badge look the same on every device, so the mobile flag makes no difference
  // here.
  const styles = useStyles(false);
  const translate = useTranslate();
  if (isChecking) return <Spinner size="large" />;
  if (!checked) return null;
  const { ticket, refusal, isUsed } = checked;
  const used = { disabled: true, label: translate('labels.voucher.used') } as const;
  const valid = { type: 'success', label: translate('labels.voucher.valid') } as const;
  const invalid = { type: 'error', label: translate('labels.voucher.invalid') } as const;
  // A refusal outranks the used state, so a ticket with both is shown as invalid.
  const state = refusal ? invalid : isUsed ? used : valid;
  return (
    <section className={styles.card} data-testid="ticket">
      <TicketFacts {...checked} />
      {ticket && <Badge {...state} size="medium" style={styles.state} />}
      {ticket && !refusal && !isUsed && (
        <Button type="success" label="labels.voucher.useVoucher" loading={isUsing} onPress={use} testID="useTicket" />
      )}
    </section>
  );
}

/** At an entrance: whoever has a good ticket comes in, and it is used up by that. */
export function VoucherControlScreen() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const hasCamera = useHasCamera();
  const { renderPageHeader } = useContext(PageHeaderContext);
  const [text, setText] = useState('');
  // This also decides whether the dialog is mounted at all, so its camera runs only while it is
  // open.
  const [isCameraOpen, setCameraOpen] = useState(false);
  // Called once a result comes back as used, whether by a scan or by the button. Emptying the
  // field makes room for the next number; after a mere lookup the typed number stays where it is.
  const control = useTicketControl(() => {
    setText('');
    // The camera's own card says that the ticket is good.
    if (!isCameraOpen) tellOfTicket('labels.voucher.used', 'success');
  });
  // Stays active while the dialog is open, so scanner and camera feed the same control. It ignores
  // a code that is in work already, and tells the user about a different one that arrives
  // meanwhile.
  useBarcodeScanner(control.scan);
  // The result is dropped both ways: opening starts with the camera instead of an old card, and
  // closing leaves no card from the dialog on the page beneath. Only the shown result goes; a
  // check under way still runs to its end.
  const showCamera = (isShown: boolean): void => {
    control.clear();
    setCameraOpen(isShown);
  };
  // False without a camera, which renders nothing. On a phone the button stands below the result,
  // elsewhere in the page header.
  const openCamera = hasCamera && (
    <Button
      leftIcon="qr-code-scanner"
      label="labels.voucher.validateTicket"
      // What was only looked up would look let in over there.
      disabled={control.isChecking || control.isUsing}
      onPress={() => showCamera(true)}
    />
  );
  return (
    <div className={styles.page} data-testid="ticketControl">
      {renderPageHeader({ title: 'labels.voucher.ticketControl', actions: isMobile ? undefined : openCamera })}
      <div className={styles.content}>
        <div className={styles.entry}>
          <TextInput
            label="labels.voucher.voucherNumber"
            value={text}
            onTextChange={(_property, typed) => setText(typed)}
            rightIcon={text ? 'close' : undefined}
            rightIconPress={() => setText('')}
            onSubmitEditing={() => control.look(text)}
            style={styles.field}
            testID="ticketNumber"
          />
          <Button
            type="secondary"
            label="labels.search"
            disabled={!text.trim() || control.isChecking}
            onPress={() => control.look(text)}
          />
        </div>
        <div className={styles.result} aria-live="polite">
          <Result {...control} />
        </div>
        {isMobile && openCamera}
      </div>
      {isCameraOpen && <TicketValidationModal control={control} onClose={() => showCamera(false)} />}
    </div>
  );
}
