import { useEffect } from 'react';
import { useSelector } from '@/core/store/hooks';
import { getScannerDevice } from '../rules/scanners';
import { selectDevices } from '../selectors';
import { fieldInUse, restoreField } from './fieldInUse';
import { convertHexToString } from './hex';
import { getCharacterHex } from './keys';
import { affixesOf } from './listenToReader';
import type { Affixes } from './readBuffer';
import { BUFFER_CLEAR_TIMEOUT_MS, SLOWEST_READER, stepReadBuffer } from './readBuffer';

/** Enter and Tab are pressed, and leave no character behind. */
const written = (hex: string): string => convertHexToString(hex).replace(/\p{Cc}/gu, '');

/** What is typed around the code goes from the field; the key that ends it has not got there yet. */
function leaveCodeAlone(event: KeyboardEvent, dataHex: string, { prefix, suffix }: Affixes): void {
  const inUse = fieldInUse();
  if (!inUse || inUse.field.type === 'password') return;
  const isLastWritten = event.key.length === 1;
  const code = written(dataHex);
  const typed = written(prefix) + code + written(suffix).slice(0, isLastWritten ? -1 : undefined);
  if (!inUse.text.endsWith(typed)) return;
  if (isLastWritten) event.preventDefault();
  if (typed !== code) restoreField({ ...inUse, text: inUse.text.slice(0, -typed.length) + code });
}

/**
 * A code that is scanned into a text field stands there without what the scanner types around it, whatever is on the
 * screen: a gift card would be sold by a number that nobody finds.
 */
export function useCodesInFields(): void {
  const scanner = useSelector((state) => getScannerDevice(selectDevices(state)));
  const { prefix, suffix } = affixesOf(scanner);
  const isWritten = written(prefix + suffix) !== '';
  useEffect(() => {
    if (!isWritten) return undefined;
    let buffer = '';
    let count = 0;
    let startedAt = 0;
    let lastKeyAt = Number.NEGATIVE_INFINITY;
    const onKeyDown = (event: KeyboardEvent): void => {
      const { timeStamp: now } = event;
      if (now - lastKeyAt > BUFFER_CLEAR_TIMEOUT_MS) [buffer, count, startedAt] = ['', 0, now];
      lastKeyAt = now;
      const hex = getCharacterHex(event);
      if (!hex || hex === '00') return;
      count += 1;
      const step = stepReadBuffer(buffer, hex, { prefix, suffix });
      buffer = step.buffer;
      // A person may write "#5" into a comment, and mean it.
      const isScanned = now - startedAt <= SLOWEST_READER * (count - 1);
      if (step.dataHex && isScanned) leaveCodeAlone(event, step.dataHex, { prefix, suffix });
    };
    window.addEventListener('keydown', onKeyDown, true);
    return () => window.removeEventListener('keydown', onKeyDown, true);
  }, [isWritten, prefix, suffix]);
}
