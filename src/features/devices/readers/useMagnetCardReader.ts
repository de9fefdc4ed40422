import { useEffect } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { useSelector } from '@/core/store/hooks';
import { getMagnetCardReaderDevice } from '../rules/cardReaders';
import { selectDevices } from '../selectors';
import { getKeyHex } from './keys';
import { affixesOf, listenToReader } from './listenToReader';
import { amountInUse, isScannedIntoAmount } from './scannedAmount';

/** What a person types into a password or a sum ends with Enter as well, and may be somebody else's card number. */
function isNoTyping(text: string): boolean {
  const field = document.activeElement;
  const isPassword = field instanceof HTMLInputElement && field.type === 'password';
  return !isPassword && (!amountInUse() || isScannedIntoAmount(text));
}

/** Calls back with each card that is swiped through the cashpoint's reader, as long as the component is on screen. */
export function useMagnetCardReader(onCard: (card: string) => void): void {
  const latest = useLatest(onCard);
  const reader = useSelector((state) => getMagnetCardReaderDevice(selectDevices(state)));
  const { prefix, suffix } = affixesOf(reader);
  const isThere = reader !== undefined;
  useEffect(() => {
    if (!isThere) return undefined;
    // Nobody types a prefix.
    const keys = { affixes: { prefix, suffix }, hexOf: getKeyHex, isRead: prefix ? undefined : isNoTyping };
    return listenToReader(keys, (card) => latest.current(card));
  }, [isThere, prefix, suffix, latest]);
}
