/*
 * Collects the card number and the CVV, by hand or through the camera, and starts the reading of
 * the balance. The entered values live in the payment hook, and only the open state of the scanner
 * is kept here. Once a balance has been read, the parent shows the card's details in place of this
 * form.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { useTranslate } from '@/translations/useTranslate';
import { formatGiftoPan, GIFTO_CVV_LENGTH, GIFTO_PAN_LENGTH, isValidGiftoPan } from '../rules/cardNumber';
import type { GiftoPayment } from './useGiftoPaymentState';

/**
 * 16 digits in groups of four have 3 spaces between them: 16 + 3 = 19. With a limit of 16 the last
 * digits couldn't be typed.
 */
const LENGTH_IN_GROUPS = 19;

const useStyles = makeThemedStyles(({ sizing }) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/** The card that pays, by its number and the code on its back. It rests while something is asked about it. */
export function GiftoCardForm({ pan, cvv, isRunning, canCheckBalance, ...payment }: GiftoPayment) {
  const styles = useStyles();
  const translate = useTranslate();
  const hasCamera = useHasCamera();
  // Closing the scanner only resets this flag; what it scans goes to the hook's read handler, the
  // same one that the other readers use.
  const [isScanning, setScanning] = useState(false);
  // The number is shown with spaces, but typePan strips them again, so the held number has digits
  // only. It is marked as wrong only at its full length: 1234 raises nothing yet, while 16 digits
  // that don't begin with 9233 do.
  return (
    <div className={styles.form}>
      <TextInput
        label="labels.gifto.cardNumber"
        value={formatGiftoPan(pan)}
        onTextChange={(_property, typed) => payment.typePan(typed)}
        hintMessage={translate('labels.gifto.cardNumberHint')}
        error={pan.length === GIFTO_PAN_LENGTH && !isValidGiftoPan(pan)}
        disabled={isRunning}
        keyboardType="number-pad"
        autoComplete="off"
        maxLength={LENGTH_IN_GROUPS}
        rightIcon={hasCamera ? 'barcode-scan' : undefined}
        rightIconPress={() => setScanning(true)}
        testID="giftoPan"
      />
      <TextInput
        label="labels.gifto.cvv"
        value={cvv}
        onTextChange={(_property, typed) => payment.typeCvv(typed)}
        disabled={isRunning}
        secureTextEntry
        keyboardType="number-pad"
        autoComplete="off"
        maxLength={GIFTO_CVV_LENGTH}
        testID="giftoCvv"
      />
      <Button
        type="secondary"
        label="labels.gifto.checkBalance"
        loading={isRunning}
        disabled={!canCheckBalance}
        onPress={payment.checkBalance}
        testID="giftoCheckBalance"
      />
      {hasCamera && <BarcodeScannerModal open={isScanning} onClose={() => setScanning(false)} onScan={payment.read} />}
    </div>
  );
}
