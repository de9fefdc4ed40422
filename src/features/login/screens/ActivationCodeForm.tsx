import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import type { ActivationSegments } from '@/features/auth/rules/activationCode';
import { isActivationCodeComplete, parseActivationCode } from '@/features/auth/rules/activationCode';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { ActivationCodeInput } from './ActivationCodeInput';
import { useFormStyles } from './useFormStyles';

interface ActivationCodeFormProps {
  segments: ActivationSegments;
  onSegmentsChange: (segments: ActivationSegments) => void;
  onActivate: () => void;
  isLoading: boolean;
}

export function ActivationCodeForm({ segments, onSegmentsChange, onActivate, isLoading }: ActivationCodeFormProps) {
  const styles = useFormStyles();
  const size = useDeviceType() === DeviceType.Mobile ? 'medium' : 'large';
  const hasCamera = useHasCamera();
  const [isScanning, setScanning] = useState(false);
  const read = (text: string): void => {
    const code = parseActivationCode(text);
    if (code) onSegmentsChange(code);
  };
  return (
    <div className={styles.form}>
      <ActivationCodeInput value={segments} onChange={onSegmentsChange} onSubmit={onActivate} />
      <div className={styles.buttons}>
        <Button
          label="labels.button.continue"
          size={size}
          disabled={!isActivationCodeComplete(segments)}
          loading={isLoading}
          onPress={onActivate}
        />
        {hasCamera && (
          <Button
            label="labels.auth.scanQr"
            type="text"
            leftIcon="qr-code-scanner"
            disabled={isLoading}
            onPress={() => setScanning(true)}
          />
        )}
      </div>
      <BarcodeScannerModal open={isScanning} onClose={() => setScanning(false)} onScan={read} />
    </div>
  );
}
