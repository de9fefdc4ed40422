/*
 * Shows the camera's picture and hands on the codes read from it. Permission is requested on
 * mounting, and the picture is mounted once it is granted; a refusal shows a text instead, with
 * the close button still there if `onClose` is given. Codes go from the platform's camera through
 * `Picture` to `read`, where the scan filter drops repeats before `onScan` hears of them. Facing
 * and torch are state here, and a change of either opens the camera anew.
 */
import { useEffect, useRef, useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useLatest } from '@/components/hooks/useLatest';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { CameraView } from '@/core/platform/barcodeCamera';
import { barcodeCamera } from '@/core/platform/barcodeCamera';
import { useSelector } from '@/core/store/hooks';
import { requestCamera } from './cameraAccess';
import { createScanFilter } from './scanFilter';

interface CameraBarcodeScannerProps {
  onScan: (code: string) => void;
  onClose?: () => void;
  /** It has done its work with the first code. */
  isAutoCloseNeeded?: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  view: { position: 'relative', display: 'flex', flex: 1, minHeight: 0, overflow: 'hidden', background: '#000' },
  picture: { position: 'absolute', inset: 0 },
  text: { margin: 'auto', padding: sizing.spacing[50], color: colors.font.white },
  actions: {
    position: 'absolute',
    insetInline: 0,
    bottom: 0,
    display: 'flex',
    justifyContent: 'center',
    gap: sizing.spacing[50],
    padding: sizing.spacing[40],
  },
}));

/** Asked for when it is first needed, not at the start of the till. */
function useAccess(): 'asked' | 'granted' | 'refused' {
  const [access, setAccess] = useState<'asked' | 'granted' | 'refused'>('asked');
  useEffect(() => {
    // The user may answer after the view has gone; the flag then keeps the late answer from
    // setting state.
    let isOver = false;
    void requestCamera().then((isGranted) => isOver || setAccess(isGranted ? 'granted' : 'refused'));
    return () => {
      isOver = true;
    };
  }, []);
  return access;
}

function Picture({ facing, isTorchOn, onCode }: CameraView) {
  const styles = useStyles();
  const place = useRef<HTMLDivElement>(null);
  // `read` is a new function on every render of the parent. Calling it through the ref keeps it
  // out of the effect's dependencies, so a mere render doesn't restart the camera.
  const latest = useLatest(onCode);
  useEffect(() => {
    if (!place.current) return undefined;
    // What `open` returns serves as the effect's cleanup: React runs it before the camera is
    // opened with another facing or torch, and on unmounting. Where the platform has no barcode
    // camera, nothing is opened and there is nothing to clean up.
    return barcodeCamera()?.open(place.current, { facing, isTorchOn, onCode: (code) => latest.current(code) });
  }, [facing, isTorchOn, latest]);
  return <div ref={place} className={styles.picture} />;
}

/** What the camera sees; each code that it recognises is read once. */
export function CameraBarcodeScanner({ onScan, onClose, isAutoCloseNeeded = true }: CameraBarcodeScannerProps) {
  const styles = useStyles();
  const access = useAccess();
  const isUpcAsEan = useSelector((state) => state.localConfig.cameraScanConvertUPCAToEan13);
  // Passed as an initialiser, so one filter lasts as long as the component. It remembers the last
  // code and its time; one made anew on each render would let every sighting through.
  const [accept] = useState(createScanFilter);
  const [facing, setFacing] = useState<CameraView['facing']>('back');
  const [isTorchOn, setTorch] = useState(false);
  const flip = (): void => {
    // The torch goes off with the turn, so the other camera starts without it.
    setTorch(false);
    setFacing(facing === 'back' ? 'front' : 'back');
  };
  const read: CameraView['onCode'] = (seen) => {
    const code = accept(seen, isUpcAsEan);
    // Null means a repeat, a code seen too soon after another, or no data; none of these may close
    // the view.
    if (!code) return;
    // Closing comes before the code is handed on, so what `onScan` does has the last word. With
    // `isAutoCloseNeeded` false the view stays open for further codes.
    if (isAutoCloseNeeded) onClose?.();
    onScan(code);
  };
  return (
    <div className={styles.view}>
      {access === 'granted' && <Picture facing={facing} isTorchOn={isTorchOn} onCode={read} />}
      {access === 'refused' && (
        <TranslatedText
          value="labels.camera.cameraAccessRestricted"
          textAlign="center"
          accent="inherit"
          style={styles.text}
        />
      )}
      <div className={styles.actions}>
        {access === 'granted' && (
          <>
            <RoundIconButton
              icon={isTorchOn ? 'flashlight-on' : 'flashlight-off'}
              label="labels.camera.torch"
              aria-pressed={isTorchOn}
              onPress={() => setTorch(!isTorchOn)}
            />
            <RoundIconButton icon="flip-camera-android" label="labels.camera.flip" onPress={flip} />
          </>
        )}
        {onClose && <RoundIconButton icon="close" label="labels.button.close" onPress={onClose} />}
      </div>
    </div>
  );
}
