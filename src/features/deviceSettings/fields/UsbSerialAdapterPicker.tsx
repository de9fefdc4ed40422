/*
 * Lets the user pick the USB serial adapter that a device hangs on, and test the device through
 * it. The list of adapters is loaded when editing begins or on request, and is then joined with
 * the choice stored in the device. Adapters are matched by a key made of their ids, since the
 * stored one is parsed from text and is never the same object as a listed one. A choice goes back
 * into the draft as serialized text.
 */
import { useCallback, useEffect, useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DevicePort } from '@/core/constants/enums';
import type { UsbSerialDeviceInfo } from '@/core/platform/usbSerial';
import { usbSerial } from '@/core/platform/usbSerial';
import {
  describeUsbSerialDevice,
  parseUsbSerialDeviceInfo,
  serializeUsbSerialDeviceInfo,
} from '@/features/devices/rules/deviceInfo';
import type { DeviceFieldsProps } from '../DeviceForm';
import type { PortTest } from './ComPortRow';
import { TestButton } from './ComPortRow';

const useStyles = makeThemedStyles(({ sizing }) => ({
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  field: { width: 250, maxWidth: '100%' },
}));

/**
 * Vendor 1 and product 2 without a serial number give "1:2:", with serial number "A" they give
 * "1:2:A". The dropdown uses this key as its value, so both sides of a comparison must be built
 * here.
 */
const keyOf = ({ vendorId, productId, serialNumber }: UsbSerialDeviceInfo): string =>
  [vendorId, productId, serialNumber ?? ''].join(':');

/** What is plugged in, looked up when the form opens and whenever the user asks. */
function useAdapters(isEditing: boolean) {
  const [adapters, setAdapters] = useState<UsbSerialDeviceInfo[]>([]);
  // Starts as loading when the form opens for editing, so that the first render shows the spinner
  // and not the message that no adapter was found.
  const [isLoading, setLoading] = useState(isEditing);
  const load = useCallback(async (): Promise<void> => {
    setLoading(true);
    // No USB serial support on the platform and a failed lookup both end as an empty list, so
    // loading is always switched off again afterwards.
    setAdapters(
      (await usbSerial()
        ?.listDevices()
        .catch(() => [])) ?? [],
    );
    setLoading(false);
  }, []);
  useEffect(() => {
    // Also runs when a form that was only shown is switched to editing. As load keeps its
    // identity, a render alone doesn't start another lookup.
    if (isEditing) void load();
  }, [isEditing, load]);
  return { adapters, isLoading, load };
}

/** On a handheld serial devices hang on an adapter in its USB port. */
export function UsbSerialAdapterPicker({ device, isEditing, change, test }: DeviceFieldsProps & { test: PortTest }) {
  const styles = useStyles();
  const { adapters, isLoading, load } = useAdapters(isEditing);
  const selected = parseUsbSerialDeviceInfo(device);
  const isPluggedIn = selected && adapters.some((adapter) => keyOf(adapter) === keyOf(selected));
  // A stored choice stays in sight while it is unplugged.
  const offered = selected && !isPluggedIn ? [...adapters, selected] : adapters;
  const choose = (key: string): void => {
    // Searches the offered list and not just the adapters plugged in, so the stored one can be
    // picked again while it is unplugged.
    const adapter = offered.find((each) => keyOf(each) === key);
    if (!adapter) return;
    // The port kind and the adapter are set in one change, so the draft doesn't hold one without
    // the other.
    change((draft) => ({ ...draft, port: DevicePort.USB, deviceInfo: serializeUsbSerialDeviceInfo(adapter) }));
  };
  return (
    <>
      <div className={styles.row}>
        <div className={styles.field}>
          <DropdownSelect
            options={offered.map((adapter) => ({ value: keyOf(adapter), label: describeUsbSerialDevice(adapter) }))}
            value={selected ? keyOf(selected) : undefined}
            disabled={!isEditing}
            handleSelect={choose}
            textInputProps={{ label: 'labels.hardware.usbSerialAdapter' }}
          />
        </div>
        {isEditing && isLoading && <Spinner />}
        {isEditing && !isLoading && (
          <RoundIconButton icon="refresh" label="labels.hardware.updateList" onPress={load} />
        )}
        {isEditing && <TestButton {...test} disabled={!selected} />}
      </div>
      {isEditing && !isLoading && adapters.length === 0 && (
        <TranslatedText value="labels.hardware.noUsbSerialAdaptersFound" accent="error" />
      )}
    </>
  );
}
