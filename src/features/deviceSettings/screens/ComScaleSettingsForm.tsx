import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { hostApi } from '@/core/platform/hostApi';
import { normalizeComScaleProtocol } from '@/core/platform/scales/protocols';
import { usbSerial } from '@/core/platform/usbSerial';
import { showToaster } from '@/core/toaster/toaster';
import { parseUsbSerialDeviceInfo } from '@/features/devices/rules/deviceInfo';
import * as serial from '@/features/devices/rules/serialSettings';
import { kilogramsOf, readComScaleWeight } from '@/features/devices/scales/comScale';
import { showScaleError } from '@/features/devices/scales/ScaleError';
import type { Device } from '@/features/devices/types';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import { Choice, NumberChoice } from '../fields/Choice';
import { ComPortRow, hasComPort } from '../fields/ComPortRow';
import { UsbSerialAdapterPicker } from '../fields/UsbSerialAdapterPicker';
import type { DeviceFormProps } from '../types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  settings: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[30] },
}));

/** Shows what the scale says, also when nothing lies on it. */
async function weigh(scale: Device): Promise<void> {
  try {
    const weight = kilogramsOf(await readComScaleWeight(scale));
    const i18nOptions = { weight, unit: 'kg' };
    showToaster('labels.scale.comScaleTestSuccess', { type: 'success', i18nOptions });
  } catch (error) {
    showScaleError(error);
  }
}

type Setting = 'baud' | 'parity' | 'data' | 'stop' | 'protocolVersion';

function LineSettings({ device, isEditing, change }: DeviceFieldsProps) {
  const set =
    (setting: Setting) =>
    (value: string | number): void =>
      change((draft) => ({ ...draft, [setting]: value }));
  const styles = useStyles();
  const disabled = !isEditing;
  return (
    <div className={styles.settings}>
      <Choice
        label="labels.hardware.comScaleProtocol"
        options={serial.COM_SCALE_PROTOCOL_OPTIONS}
        value={normalizeComScaleProtocol(device.protocolVersion)}
        disabled={disabled}
        choose={set('protocolVersion')}
      />
      <NumberChoice
        label="labels.hardware.baudRate"
        options={serial.COM_SCALE_BAUD_RATES}
        value={device.baud ?? serial.COM_SCALE_DEFAULT_BAUD}
        disabled={disabled}
        choose={set('baud')}
      />
      <Choice
        label="labels.hardware.parity"
        options={serial.COM_PARITY_OPTIONS}
        value={(device.parity ?? serial.COM_SCALE_DEFAULT_PARITY) as 'n' | 'e' | 'o'}
        disabled={disabled}
        choose={set('parity')}
      />
      <NumberChoice
        label="labels.hardware.dataBits"
        options={serial.COM_DATA_BITS_OPTIONS}
        value={device.data ?? serial.COM_SCALE_DEFAULT_DATA_BITS}
        disabled={disabled}
        choose={set('data')}
      />
      <NumberChoice
        label="labels.hardware.stopBits"
        options={serial.COM_STOP_BITS_OPTIONS}
        value={device.stop ?? serial.COM_SCALE_DEFAULT_STOP_BITS}
        disabled={disabled}
        choose={set('stop')}
      />
    </div>
  );
}

const isOnAdapter = (): boolean => !hostApi && usbSerial() !== null;

function Fields(fields: DeviceFieldsProps) {
  const test = {
    icon: 'scale',
    label: 'labels.hardware.testScale',
    run: () => weigh(fields.device),
  } as const;
  return (
    <>
      {isOnAdapter() ? <UsbSerialAdapterPicker {...fields} test={test} /> : <ComPortRow {...fields} test={test} />}
      <LineSettings {...fields} />
      <TranslatedText value="labels.hardware.comScaleHint" size="sm" accent="secondary" />
    </>
  );
}

const isComplete = (scale: Device): boolean =>
  isOnAdapter() ? parseUsbSerialDeviceInfo(scale) !== null : hasComPort(scale);

/** A scale on a serial line, of whatever maker. */
export const ComScaleSettingsForm = (form: DeviceFormProps) => (
  <DeviceForm {...form} Fields={Fields} isComplete={isComplete} />
);
