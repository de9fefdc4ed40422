/*
 * Takes discount codes for a bill, typed or scanned, and lists the ones already redeemed. Typed
 * text goes through `type` and `redeem`, while the barcode reader, the inline camera and the
 * camera window all end in `read`, which hands the code to `scan`. Text, error and busy state live
 * in `useRedemption`, so typed and scanned codes share one field. The list itself is read from the
 * invoice in the store.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TextInput } from '@/components/inputs/TextInput';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { emptyList } from '@/core/constants/empty';
import { addPosLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { CameraBarcodeScanner } from '@/features/devices/camera/CameraBarcodeScanner';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import { selectInvoice } from '@/features/invoice/selectors';
import type { DiscountCodeUsage } from '@/features/invoice/types';
import { AppliedDiscountCodeRow } from './AppliedDiscountCodeRow';
import { useRedemption } from './useRedemption';

interface DiscountCodesModalProps {
  invoiceNo: number;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  entry: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  field: { flex: 1 },
  camera: { display: 'flex', height: 300 },
}));

/** Takes codes that guests were given on earlier visits. It is there while it is open. */
export function DiscountCodesModal({ invoiceNo, onClose }: DiscountCodesModalProps) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const hasCamera = useHasCamera();
  // One flag serves both cameras: the inline one needs a phone and the window needs any other
  // device, so they are never open together.
  const [isScanning, setScanning] = useState(false);
  // An invoice that isn't in the store, or has no uses yet, gives the shared empty list. On a
  // phone with a camera that empty list is what starts the inline camera without a press.
  const uses: readonly DiscountCodeUsage[] =
    useSelector((state) => selectInvoice(state, invoiceNo)?.discountCodeUsages) ?? emptyList;
  // An `error` also hides the inline camera, which can come back once `type` has cleared it.
  const { text, error, isOnline, isRunning, type, redeem, scan } = useRedemption(invoiceNo);
  /** A phone needs no other window for it, and looks for the first code by itself. */
  const isInline = hasCamera && isMobile && !error && (isScanning || uses.length === 0);
  // Scanning ends before the code is handed on, so the camera window closes even when `scan`
  // ignores the code. On a phone without uses the inline camera stays, because the empty list
  // keeps it on.
  const read = (code: string): void => {
    setScanning(false);
    void addPosLog(`Scanned barcode ${code} for discount code use`);
    scan(code);
  };
  // `read` is made anew on each render and so carries the text and error that `scan` compares the
  // code with.
  useBarcodeScanner(read);
  return (
    <ConfirmModal visible title="labels.discounts.discountCodes" requireNetworkConnection onClose={onClose}>
      <div className={styles.content}>
        <div className={styles.entry}>
          <TextInput
            label="labels.discounts.enterOrScanDiscountCode"
            value={text}
            onTextChange={(_property, typed) => type(typed)}
            leftIcon="search"
            rightIcon={text ? 'close' : undefined}
            rightIconPress={() => type('')}
            error={!!error}
            autoFocus
            onSubmitEditing={redeem}
            style={styles.field}
            testID="discountCode"
          />
          <Button
            type="secondary"
            size="large"
            label="labels.button.apply"
            loading={isRunning}
            disabled={!isOnline || !text || !!error}
            onPress={redeem}
          />
        </div>
        {error && (
          <ThemedText textAlign="start" accent="error" role="alert">
            {error}
          </ThemedText>
        )}
        {hasCamera && !isInline && (
          <Button
            type="secondary"
            leftIcon="qr-code-scanner"
            label="labels.scanWithCamera"
            onPress={() => {
              // While there is an error `isInline` is false, so on a phone the flag alone would
              // show no camera. Typing the same text again clears the error and keeps what was
              // entered.
              if (error) type(text);
              setScanning(true);
            }}
          />
        )}
        {isInline && (
          <div className={styles.camera}>
            <CameraBarcodeScanner onScan={read} isAutoCloseNeeded={false} />
          </div>
        )}
        {uses.map((use) => (
          <AppliedDiscountCodeRow key={use.rowId} invoiceNo={invoiceNo} use={use} />
        ))}
      </div>
      <BarcodeScannerModal open={isScanning && !isMobile} onClose={() => setScanning(false)} onScan={read} />
    </ConfirmModal>
  );
}
