/*
 * Takes the number of a gift card from a text field, a barcode reader or a camera, and shows below
 * the field how the search stands. The search itself lives in the `search` object that the caller
 * passes in; the only state held here is whether the camera dialog is open. Typed text goes to
 * `type` and waits for Enter or the button, while the reader, the inline camera and the dialog all
 * hand their code to the same `scan`.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TextInput } from '@/components/inputs/TextInput';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { CameraBarcodeScanner } from '@/features/devices/camera/CameraBarcodeScanner';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import { ScanFrame } from './ScanFrame';
import type { NumberSearch } from './useNumberSearch';

interface GiftCardSearchProps {
  search: NumberSearch<unknown>;
  /** What was found. */
  children: ReactNode;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  entry: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  field: { flex: 1 },
  camera: { display: 'flex', height: 300 },
}));

/** Where the number of a gift card is typed or scanned, and below it what came of that. */
export function GiftCardSearch({ search, children }: GiftCardSearchProps) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const hasCamera = useHasCamera();
  // Concerns only the dialog offered on devices that aren't mobile; the inline camera on mobile
  // doesn't look at it.
  const [isScanning, setScanning] = useState(false);
  const { text, found, message, isSearching, type, scan } = search;
  useBarcodeScanner(scan);
  // The order of the checks decides what wins: a found card hides all else, and a running search
  // hides the message of an earlier one. The first check that holds returns, so one thing at most
  // stands below the field.
  const result = (): ReactNode => {
    if (found) return children;
    if (isSearching) {
      return (
        <ScanFrame>
          <Spinner />
          <TranslatedText value="labels.giftCards.searching" />
        </ScanFrame>
      );
    }
    if (message) {
      return (
        <ScanFrame>
          <ThemedText accent="error" textAlign="center">
            {message}
          </ThemedText>
        </ScanFrame>
      );
    }
    // Reached only with nothing found, no search running and no message, so the inline camera is
    // unmounted while any of those is shown and mounted again afterwards.
    if (isMobile && hasCamera) {
      return (
        <div className={styles.camera}>
          <CameraBarcodeScanner onScan={scan} isAutoCloseNeeded={false} />
        </div>
      );
    }
    return (
      <ScanFrame>
        <TranslatedText value="labels.voucher.enterOrScanVoucherNumber" accent="secondary" textAlign="center" />
      </ScanFrame>
    );
  };
  // Blanks alone leave the button disabled. The cross empties the field through `type`, the same
  // way as typing, so the search holds the one copy of the text.
  return (
    <div className={styles.view}>
      <div className={styles.entry}>
        <TextInput
          label="labels.giftCards.searchByCode"
          value={text}
          onTextChange={(_property, typed) => type(typed)}
          leftIcon="search"
          rightIcon={text ? 'close' : undefined}
          rightIconPress={() => type('')}
          autoFocus
          onSubmitEditing={search.search}
          style={styles.field}
          testID="giftCardNumber"
        />
        <Button
          type="secondary"
          label="labels.search"
          loading={isSearching}
          disabled={!text.trim()}
          onPress={search.search}
        />
      </div>
      {result()}
      {hasCamera && !isMobile && (
        <>
          <Button
            type="secondary"
            leftIcon="qr-code-scanner"
            label="labels.scanWithCamera"
            onPress={() => setScanning(true)}
          />
          <BarcodeScannerModal open={isScanning} onClose={() => setScanning(false)} onScan={scan} />
        </>
      )}
    </div>
  );
}
