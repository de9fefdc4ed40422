import { Button } from '@/components/buttons/Button';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { service } from '@/core/services';
import type { ActivationSegments } from '@/features/auth/rules/activationCode';
import { isActivationCodeComplete, parseActivationCode } from '@/features/auth/rules/activationCode';
import { ActivationCodeInput } from './ActivationCodeInput';
import { useFormStyles } from './useFormStyles';

declare module '@/core/services' {
  interface OptionalServices {
    /** Opens the camera and gives the text of the first code that it reads, or nothing once it was closed. */
    scanCode: () => Promise<string | null>;
  }
}

interface ActivationCodeFormProps {
  segments: ActivationSegments;
  onSegmentsChange: (segments: ActivationSegments) => void;
  onActivate: () => void;
  isLoading: boolean;
}

export function ActivationCodeForm({ segments, onSegmentsChange, onActivate, isLoading }: ActivationCodeFormProps) {
  const styles = useFormStyles();
  const size = useDeviceType() === DeviceType.Mobile ? 'medium' : 'large';
  const scanCode = service('scanCode');
  const scan = async (): Promise<void> => {
    const code = parseActivationCode((await scanCode?.()) ?? '');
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
        {scanCode && (
          <Button
            label="labels.auth.scanQr"
            type="text"
            leftIcon="qr-code-scanner"
            disabled={isLoading}
            onPress={() => void scan()}
          />
        )}
      </div>
    </div>
  );
}
