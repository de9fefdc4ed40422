/*
 * Searches for Bluetooth printers over the general Bluetooth manager, and connects to one in order
 * to learn where it takes its data. On mounting, listeners are set first, then Bluetooth is
 * started, permissions are checked and, after a short wait, a scan begins. Devices arrive as
 * events and gather in a map by id. Connecting yields a service and a characteristic, which go
 * into the printer's record through choose. mayUseBluetooth also serves the search for Epson
 * printers.
 */
import { useCallback, useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { addPosLog } from '@/core/log/appLogger';
import type { BluetoothEvents } from '@/core/platform/bluetooth';
import { bleManager } from '@/core/platform/bluetooth';
import { showToaster } from '@/core/toaster/toaster';
import { isBluetoothPermissionsAllowed, isFineLocationAllowed } from '@/features/devices/operations/deviceAccess';
import type { BluetoothSearchProps } from './NearbyPrinter';
import { NearbyPrinter } from './NearbyPrinter';

type Found = BluetoothEvents['discovered'];

const SECONDS = 5;
/** The radio takes a moment after it was switched on. */
const WARM_UP = 500;

/**
 * Resolves to true only if both permissions are given; otherwise the user has already been shown
 * which one is missing, so callers just stop. Location is asked for only after Bluetooth itself is
 * allowed.
 */
export async function mayUseBluetooth(): Promise<boolean> {
  if (!(await isBluetoothPermissionsAllowed())) {
    showToaster('labels.hardware.bluetoothPermissionsDisabled', { type: 'error' });
    return false;
  }
  if (await isFineLocationAllowed()) return true;
  void addPosLog('The user does not allow the location that a search for Bluetooth devices needs');
  showToaster('labels.hardware.fineLocationPermissionsDisabled', { type: 'error' });
  return false;
}

/** Named devices that can be heard, each as it was heard last. */
function useNearby() {
  const [found, setFound] = useState<ReadonlyMap<string, Found>>(new Map());
  const [isScanning, setScanning] = useState(false);
  const scan = useCallback(async (): Promise<void> => {
    try {
      // The promise settles apart from the end of the scan, which is told by the stopScan event;
      // that event is what clears isScanning.
      await bleManager().scan([], SECONDS, false);
      // Where nobody tells of the end there is no search either.
      setScanning(!!bleManager().listen);
    } catch (error) {
      console.warn('Searching for Bluetooth devices:', error);
    }
  }, []);
  useEffect(() => {
    const bluetooth = bleManager();
    const stopListening = [
      bluetooth.listen?.('discovered', (device) => {
        // Nameless devices are dropped. One heard again replaces its entry, which brings its
        // signal strength up to date but leaves its place in the list.
        if (device.name) setFound((held) => new Map(held).set(device.id, device));
      }),
      bluetooth.listen?.('stopScan', () => setScanning(false)),
    ];
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isGone = false;
    const start = async (): Promise<void> => {
      await bluetooth.start({ showAlert: false });
      // The user may leave while the permission question is open. The cleanup has then run without
      // a timer to clear, so isGone keeps a late answer from starting a scan.
      if ((await mayUseBluetooth()) && !isGone) timer = setTimeout(scan, WARM_UP);
    };
    start().catch((error) => console.warn('Starting Bluetooth:', error));
    return () => {
      isGone = true;
      clearTimeout(timer);
      for (const stop of stopListening) stop?.();
    };
  }, [scan]);
  return { found, isScanning, scan };
}

/**
 * Looks at the values, not the keys, and needs both: Notify with WriteWithoutResponse passes,
 * Notify with Read does not.
 */
const canPrint = ({ properties }: { properties: object }): boolean => {
  const abilities: unknown[] = Object.values(properties);
  return abilities.includes('Notify') && abilities.includes('WriteWithoutResponse');
};

/**
 * A failed disconnect is only logged, so callers carry on with their own clearing up.
 */
const letGo = async (address: string): Promise<void> => {
  await bleManager()
    .disconnect(address)
    .catch((error) => console.warn('Bluetooth printer:', error));
};

/** Finds out on which of its channels the device takes what it shall print; nothing for one that is no printer. */
async function findChannel(address: string): Promise<object | undefined> {
  // Names the step under way, so that the one catch below can log which of the two calls failed.
  let step = 'Failed to connect to BT device';
  try {
    await bleManager().connect(address);
    step = 'Failed to retrieve BT device services';
    const { characteristics = [] } = await bleManager().retrieveServices(address);
    const channel = characteristics.find(canPrint);
    // The first fitting characteristic wins. This way out leaves the connection open; the other
    // ways run into letGo.
    if (channel) return { serviceUUID: channel.service, characteristicUUID: channel.characteristic };
    showToaster('labels.hardware.unknownBTPrinterManufacturer', { type: 'error' });
  } catch (error) {
    void addPosLog(`${step}: ${error}`);
    showToaster('labels.hardware.btPrinterNotReached', { type: 'error' });
  }
  // It may be a guest's, who misses it.
  await letGo(address);
  return undefined;
}

/** Bluetooth printers of any make but one, which has a way of its own. */
export function NearbyPrinters({ chosen, choose, forget }: BluetoothSearchProps) {
  const { found, isScanning, scan } = useNearby();
  const connect = async ({ id, name }: Found): Promise<void> => {
    const channel = await findChannel(id);
    // Without a channel nothing is stored, and findChannel has already told the user why.
    if (channel) choose(id, { name: name ?? '', ...channel });
  };
  const disconnect = async (address: string): Promise<void> => {
    // The record is forgotten even if the device is out of reach, because letGo swallows that
    // failure.
    await letGo(address);
    forget();
  };
  const others = [...found.values()].filter(({ id }) => id !== chosen?.address);
  return (
    <>
      {chosen && <NearbyPrinter {...chosen} isChosen onPress={() => disconnect(chosen.address)} />}
      {others.map((device) => (
        <NearbyPrinter
          key={device.id}
          name={device.name ?? ''}
          address={device.id}
          rssi={device.rssi}
          isChosen={false}
          onPress={() => connect(device)}
        />
      ))}
      {!chosen && others.length === 0 && <TranslatedText value="labels.hardware.noPrintersFound" />}
      <Button type="secondary" size="medium" label="labels.hardware.updateList" loading={isScanning} onPress={scan} />
    </>
  );
}
