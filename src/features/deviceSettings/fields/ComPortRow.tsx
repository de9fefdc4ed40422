/*
 * Lets the user set a device's COM port, by typing its number or by stepping on to the next port
 * that is found, and then try the device. Both ways end in the same change of the draft, so a
 * found port shows up in the text field just like a typed one. The test itself comes from outside
 * as an icon, a label and a function, which is why the USB adapter picker can use the same button.
 */
import { Button } from '@/components/buttons/Button';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import type { IconName } from '@/components/icons/glyphs';
import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { showToaster } from '@/core/toaster/toaster';
import { findNextComPort } from '@/features/devices/operations/findNextComPort';
import { COM_PORT_REGEX, parseComPortNumber } from '@/features/devices/rules/serialSettings';
import type { PlainTranslationKey } from '@/translations/key';
import type { DeviceFieldsProps } from '../DeviceForm';

export interface PortTest {
  icon: IconName;
  label: PlainTranslationKey;
  /** Tells the user by itself how it went. */
  run: () => Promise<unknown>;
}

interface TestButtonProps extends PortTest {
  disabled: boolean;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  row: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[30] },
  port: { width: 100 },
}));

/** Tries the device by the settings as they stand in the form. */
export function TestButton({ icon, label, run, disabled }: TestButtonProps) {
  // The guard's isRunning drives the loading state. A failed test is only logged here, because run
  // is expected to have told the user already.
  const test = useRunGuard();
  return (
    <Button
      label={label}
      type="secondary"
      size="medium"
      leftIcon={icon}
      loading={test.isRunning}
      disabled={disabled}
      onPress={() => void test.run(run).catch((error) => addPosErrorLog(`Testing a device: ${error}`))}
    />
  );
}

/**
 * A missing port is tested as an empty text, so the pattern alone decides. The test button stays
 * disabled until it matches.
 */
export const hasComPort = ({ port }: { port?: string }): boolean => COM_PORT_REGEX.test(port ?? '');

/** Which COM port a device hangs on: typed, or found by trying one after the other. */
export function ComPortRow({ device, isEditing, change, test }: DeviceFieldsProps & { test: PortTest }) {
  const styles = useStyles();
  // Works on the draft handed in, so edits to the other fields are kept.
  const setPort = (port: string): void => change((draft) => ({ ...draft, port }));
  const tryNext = async (): Promise<void> => {
    // An empty port counts as missing too, and the search then starts from COM0.
    const next = await findNextComPort(device.port || 'COM0');
    if (next) setPort(next);
    else showToaster('labels.hardware.noComPortsFound', { type: 'error' });
  };
  // The field shows the bare number while the draft keeps the prefix: typing "1x2" stores "COM12".
  return (
    <div className={styles.row}>
      <TextInput
        style={styles.port}
        label="labels.hardware.port"
        value={parseComPortNumber(device.port ?? '')}
        placeholder="1-99"
        keyboardType="numeric"
        disabled={!isEditing}
        onTextChange={(_, text) => setPort(`COM${text.replace(/\D/g, '')}`)}
      />
      {isEditing && (
        <>
          <Button
            label="labels.hardware.nextComPort"
            type="secondary"
            size="medium"
            leftIcon="skip-forward"
            onPress={tryNext}
          />
          <TestButton {...test} disabled={!hasComPort(device)} />
        </>
      )}
    </div>
  );
}
