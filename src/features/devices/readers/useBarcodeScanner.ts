import { useEffect } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { useSelector } from '@/core/store/hooks';
import { getMagnetCardReaderDevice } from '../rules/cardReaders';
import { getScannerDevice } from '../rules/scanners';
import { selectDevices } from '../selectors';
import { listenToDataWedge } from './dataWedge';
import { getCharacterHex } from './keys';
import type { OnRead, ReaderKeys } from './listenToReader';
import { affixesOf, listenToReader } from './listenToReader';
import { isAmountInUse } from './scannedAmount';

/** Calls back with each code that the cashpoint's barcode scanner reads, as long as the component is on screen. */
export function useBarcodeScanner(onCode: OnRead): void {
  const latest = useLatest(onCode);
  const scanner = useSelector((state) => getScannerDevice(selectDevices(state)));
  const { prefix, suffix } = affixesOf(scanner);
  const cardPrefix = useSelector((state) => affixesOf(getMagnetCardReaderDevice(selectDevices(state))).prefix);
  const isThere = scanner !== undefined;
  useEffect(() => listenToDataWedge((code) => latest.current(code, undefined, isAmountInUse())), [latest]);
  useEffect(() => {
    if (!isThere) return undefined;
    // A client's card is no product: its reader types as well.
    const isRead: ReaderKeys['isRead'] = (_code, { keys }) => !cardPrefix || !keys.startsWith(cardPrefix);
    const reader = { affixes: { prefix, suffix }, hexOf: getCharacterHex, isRead };
    return listenToReader(reader, (text, readAt, isIntoAmount) => latest.current(text, readAt, isIntoAmount));
  }, [isThere, prefix, suffix, cardPrefix, latest]);
}
