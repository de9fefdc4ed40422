import { DevicePort } from '@/core/constants/enums';
import { deviceFacts } from '@/features/devices/facts';
import {
  bluetoothPrinterOf,
  describeUsbSerialDevice,
  parseUsbSerialDeviceInfo,
  terminalModelOf,
} from '@/features/devices/rules/deviceInfo';
import { HardwareType } from '@/features/devices/rules/hardwareTypes';
import { isComPort } from '@/features/devices/rules/serialSettings';
import type { Device } from '@/features/devices/types';
import type { PlainTranslationKey } from '@/translations/key';

type DetailName = 'ip' | 'port' | 'terminal' | 'printer' | 'printsTo' | 'baud' | 'adapter' | 'alias';
type Detail = [name: DetailName, value: string | number | null | undefined];

/** How a device hangs on the till, for one line under its name. */
export interface DeviceOverview {
  connectionLabelKey: PlainTranslationKey | null;
  details: { labelKey: `labels.hardware.overview.${DetailName}`; value: string }[];
}

export type CashpointLabels = ReadonlyMap<number, string>;

interface Connection {
  by?: PlainTranslationKey;
  details?: Detail[];
}

const PRINTER_CONNECTIONS: ReadonlyMap<string, PlainTranslationKey> = new Map([
  [DevicePort.TCP, 'labels.hardware.networkPrinter'],
  [DevicePort.SDK, 'labels.hardware.integratedPrinter'],
  [DevicePort.DRV, 'labels.hardware.drv'],
  [DevicePort.BT, 'labels.hardware.bluetooth'],
  [DevicePort.USB, 'labels.hardware.overview.usb'],
]);

function connectionOfPrinter(device: Device, cashpoints: CashpointLabels): Connection {
  const { port = '', destinationCashpoint, deviceInfo } = device;
  const prints: Detail[] = destinationCashpoint
    ? [['printsTo', cashpoints.get(destinationCashpoint) ?? destinationCashpoint]]
    : [];
  if (isComPort(port)) return { by: 'labels.hardware.comPrinter', details: [['port', port], ...prints] };
  const by = PRINTER_CONNECTIONS.get(port);
  if (port === DevicePort.BT) {
    const { isEpson, name } = bluetoothPrinterOf(device);
    return { by: isEpson ? 'labels.hardware.bluetoothEpson' : by, details: [['printer', name], ...prints] };
  }
  const isOwnDriver = port === DevicePort.DRV && !destinationCashpoint;
  return { by, details: isOwnDriver ? [['printer', deviceInfo]] : prints };
}

function connectionOfSerialDevice(device: Device): Connection {
  const { port, baud } = device;
  if (isComPort(port))
    return {
      by: 'labels.hardware.comPrinter',
      details: [
        ['port', port],
        ['baud', baud],
      ],
    };
  if (port !== DevicePort.USB) return {};
  const adapter = parseUsbSerialDeviceInfo(device);
  return {
    by: 'labels.hardware.overview.usb',
    details: [
      ['adapter', adapter && describeUsbSerialDevice(adapter)],
      ['baud', baud],
    ],
  };
}

function connectionOf(device: Device, cashpoints: CashpointLabels): Connection {
  const { type, prints } = deviceFacts(device.deviceId) ?? {};
  if (prints) return connectionOfPrinter(device, cashpoints);
  if (type === HardwareType.CashDrawer && !isComPort(device.port))
    return { by: 'labels.hardware.cashDrawerViaPrinter' };
  const isSerial =
    type === HardwareType.CashDrawer || type === HardwareType.Scale || type === HardwareType.DistanceReader;
  return isSerial ? connectionOfSerialDevice(device) : {};
}

export function getDeviceOverview(device: Device, cashpoints: CashpointLabels = new Map()): DeviceOverview {
  const { port, ip, tcpport, alias, destinationCashpoint } = device;
  const { type, terminal } = deviceFacts(device.deviceId) ?? {};
  const isOnNetwork = port === DevicePort.TCP && ip && !destinationCashpoint && type !== HardwareType.CashDrawer;
  const { by = null, details = [] } = connectionOf(device, cashpoints);
  const all: Detail[] = [
    ...(isOnNetwork
      ? ([
          ['ip', ip],
          ['port', tcpport],
        ] as Detail[])
      : []),
    ...(terminal === 'adyen' ? ([['terminal', terminalModelOf(device)]] as Detail[]) : []),
    ...details,
    ['alias', alias],
  ];
  return {
    connectionLabelKey: by,
    details: all
      .map(([name, value]) => ({ labelKey: `labels.hardware.overview.${name}` as const, value: String(value ?? '') }))
      .filter(({ value }) => value.trim()),
  };
}
