import { useEffect } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { isTextField } from '@/core/platform/keyboard';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { getMagnetCardReaderDevice } from '../rules/cardReaders';
import { getScannerDevice } from '../rules/scanners';
import { selectDevices } from '../selectors';
import { getKeyHex } from './keys';
import type { OnRead } from './listenToReader';
import { affixesOf, listenToReader } from './listenToReader';
import { amountInUse, isScannedIntoAmount } from './scannedAmount';

/** In milliseconds from key to key: nobody types a whole number as fast. */
const SLOWEST_READER = 50;

/** What a person types ends with Enter as well: a password or a sum, or a number that may be somebody else's card. */
function isNoTyping(text: string, _keys: string, pace: number): boolean {
  const field = document.activeElement;
  if (field instanceof HTMLInputElement && field.type === 'password') return false;
  if (amountInUse()) return isScannedIntoAmount(text);
  return !isTextField(field) || pace <= SLOWEST_READER;
}

/** A reader that sends no prefix types a card just as the scanner beside it types the code of goods. */
export function areCardsLikeCodes(state: RootState): boolean {
  const devices = selectDevices(state);
  const reader = getMagnetCardReaderDevice(devices);
  return !!reader && !affixesOf(reader).prefix && !!getScannerDevice(devices);
}

/** Calls back with each card that is swiped through the cashpoint's reader, as long as the component is on screen. */
export function useMagnetCardReader(onCard: OnRead): void {
  const latest = useLatest(onCard);
  const reader = useSelector((state) => getMagnetCardReaderDevice(selectDevices(state)));
  const { prefix, suffix } = affixesOf(reader);
  const isThere = reader !== undefined;
  useEffect(() => {
    if (!isThere) return undefined;
    // Nobody types a prefix.
    const keys = { affixes: { prefix, suffix }, hexOf: getKeyHex, isRead: prefix ? undefined : isNoTyping };
    return listenToReader(keys, (...read) => latest.current(...read));
  }, [isThere, prefix, suffix, latest]);
}
