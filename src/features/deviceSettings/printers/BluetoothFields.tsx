/*
 * Lets the user search for a Bluetooth printer while editing, and otherwise shows the chosen one,
 * if any. The address is kept as the device's ip, its name and type in deviceInfo.
 */
import { BTDeviceType } from '@/core/constants/enums';
import { bluetoothPrinterOf } from '@/features/devices/rules/deviceInfo';
import type { DeviceFieldsProps } from '../DeviceForm';
import { EpsonPrinters } from './EpsonPrinters';
import { NearbyPrinter } from './NearbyPrinter';
import { NearbyPrinters } from './NearbyPrinters';
import { LastFields } from './usualFields';

/** A Bluetooth printer: which of those nearby it is. */
export function BluetoothFields(fields: DeviceFieldsProps) {
  const { device, isEditing, change } = fields;
  const { isEpson, name } = bluetoothPrinterOf(device);
  const { ip: address } = device;
  const type = isEpson ? BTDeviceType.Epson : BTDeviceType.General;
  // Replaces deviceInfo as a whole, so only the type and the given printer fields remain.
  // Forgetting passes '' and {}: the address and name go, but the type stays and with it the same
  // kind of search.
  const choose = (chosen: string, printer: object): void =>
    change((draft) => ({ ...draft, ip: chosen, deviceInfo: JSON.stringify({ type, ...printer }) }));
  const Search = isEpson ? EpsonPrinters : NearbyPrinters;
  return (
    <>
      {isEditing && (
        <Search chosen={address ? { address, name } : null} choose={choose} forget={() => choose('', {})} />
      )}
      {!isEditing && address && <NearbyPrinter name={name} address={address} isChosen />}
      <LastFields {...fields} />
    </>
  );
}
