/*
 * Searches for Epson printers that are paired with this device and lets one be chosen or
 * forgotten. The search starts when the component appears and again by the button; what the native
 * module reports gathers in a map by address, from which the list is drawn. The chosen printer
 * comes from the props and stands above the rest. Choosing one ends the search, and so does
 * leaving the screen.
 */
import { useCallback, useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { addPosLog } from '@/core/log/appLogger';
import { nativeModule } from '@/core/platform/nativeModules';
import { platformName } from '@/core/platform/platform';
import { epsonPrinter } from '@/features/printing/queue/epsonPrinter';
import type { BluetoothSearchProps } from './NearbyPrinter';
import { NearbyPrinter } from './NearbyPrinter';
import { mayUseBluetooth } from './NearbyPrinters';

/**
 * The timeout that is handed to the module for one discovery.
 */
const LONGEST = 30_000;

interface Found {
  /** Its Bluetooth address. */
  target: string;
  deviceName: string;
}

/** Those that the system is paired with, as the maker's module finds them. */
function useEpsonPrinters() {
  // Not emptied between searches, so a printer found earlier stays listed even if a later search
  // misses it.
  const [found, setFound] = useState<ReadonlyMap<string, Found>>(new Map());
  const [isSearching, setSearching] = useState(false);
  const stop = useCallback((): void => {
    setSearching(false);
    // Where the module or its stopDiscovery is absent, the whole chain is skipped and only the
    // flag is reset.
    nativeModule('EscPosPrinter')
      ?.operations.stopDiscovery?.()
      .catch((error) => console.warn('Epson Bluetooth printers:', error));
  }, []);
  const search = useCallback(async (): Promise<void> => {
    const module = nativeModule('EscPosPrinter');
    // mayUseBluetooth tells the user itself what is not allowed, so a refusal ends the search
    // without another message.
    if (!(await mayUseBluetooth()) || !module) return;
    setSearching(true);
    // Listening has to begin before the discovery, or early findings would be lost. The map is
    // copied because React renders again only for a new reference; a printer reported twice
    // replaces its own entry.
    const stopListening = module.listen('printerFound', (printer: Found) =>
      setFound((held) => new Map(held).set(printer.target, printer)),
    );
    try {
      await epsonPrinter().startDiscovery({ timeout: LONGEST, onlyBonded: true });
    } catch (error) {
      void addPosLog(`Epson BT printer gave error while in discovery: ${JSON.stringify(error)}`);
    } finally {
      // Runs after a failure as well, so neither the listener nor the loading button outlives the
      // search.
      stopListening();
      setSearching(false);
    }
  }, []);
  useEffect(() => {
    void search();
    return stop;
  }, [search, stop]);
  return { found, isSearching, search, stop };
}

/**
 * Shown on iOS only. Pairing does not start a search, so a newly paired printer is looked for by
 * the update button.
 */
function Pairing() {
  const pair = async (): Promise<void> => {
    await epsonPrinter()
      .pairBluetoothDevice()
      .catch((error) => console.warn('Pairing a printer:', error));
  };
  return (
    <>
      <TranslatedText value="labels.hardware.iosPairing" />
      <Button type="secondary" size="medium" label="labels.hardware.openSystemList" onPress={pair} />
    </>
  );
}

/** Epson's Bluetooth printers, which this device has to be paired with before. */
export function EpsonPrinters({ chosen, choose, forget }: BluetoothSearchProps) {
  const { found, isSearching, search, stop } = useEpsonPrinters();
  // The chosen printer is drawn from the props, so its find is left out here to keep it from
  // showing twice.
  const others = [...found.values()].filter(({ target }) => target !== chosen?.address);
  const connect = ({ target, deviceName }: Found): void => {
    choose(target, { name: deviceName });
    stop();
  };
  const isNoneThere = !chosen && others.length === 0;
  return (
    <>
      {platformName === 'ios' && <Pairing />}
      <TranslatedText value={isNoneThere ? 'labels.hardware.noPrintersFound' : 'labels.hardware.selectPrinter'} />
      {chosen && <NearbyPrinter {...chosen} isChosen onPress={forget} />}
      {others.map((printer) => (
        <NearbyPrinter
          key={printer.target}
          name={printer.deviceName}
          address={printer.target}
          isChosen={false}
          onPress={() => connect(printer)}
        />
      ))}
      <Button
        type="secondary"
        size="medium"
        label="labels.hardware.updateList"
        loading={isSearching}
        onPress={search}
      />
    </>
  );
}
