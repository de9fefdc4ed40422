import { useEffect } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { isTextField } from '@/core/platform/keyboard';
import { useSelector } from '@/core/store/hooks';
import { getScannerDevice } from '../rules/scanners';
import { selectDevices } from '../selectors';
import type { Device } from '../types';
import { convertHexToString, convertStringToHex, normalizeAffixHex } from './hex';
import type { Affixes } from './readBuffer';
import { BUFFER_CLEAR_TIMEOUT_MS, stepReadBuffer } from './readBuffer';
import { amountInUse, isScannedIntoAmount, restoreAmount } from './scannedAmount';

const SILENT_KEYS = new Set(['Shift', 'CapsLock']);

/** The character that a scanner meant: it types its closing Enter as a carriage return. */
function characterOf({ key, keyCode, ctrlKey, altKey, metaKey }: KeyboardEvent): string {
  if (key.length === 1) return ctrlKey || altKey || metaKey ? key.toUpperCase() : key;
  return SILENT_KEYS.has(key) || !keyCode ? '' : String.fromCharCode(keyCode);
}

const NO_AFFIXES: Affixes = { prefix: '', suffix: '' };
const ENTER = '0D';

/** A scanner without a suffix of its own ends its codes with Enter, as it does when it comes out of its box. */
const affixesOf = (scanner: Device | undefined): Affixes => ({
  prefix: normalizeAffixHex(scanner?.customPrefix),
  suffix: normalizeAffixHex(scanner?.customSufix) || ENTER,
});

/** Hears a scanner that types like a keyboard. Gives the function that stops listening. */
function listen(affixes: Affixes, raw: boolean, onCode: (code: string) => void): () => void {
  let buffer = '';
  let lastKeyAt = Number.NEGATIVE_INFINITY;
  let amount: ReturnType<typeof amountInUse> = null;
  const swallow = (event: KeyboardEvent): void => {
    event.preventDefault();
    event.stopPropagation();
  };
  const onKeyDown = (event: KeyboardEvent): void => {
    // When the key was pressed, not when it is heard: a till that is busy with one product hears the next one late.
    const isGoingOn = event.timeStamp - lastKeyAt <= BUFFER_CLEAR_TIMEOUT_MS;
    lastKeyAt = event.timeStamp;
    if (!isGoingOn) {
      buffer = '';
      amount = amountInUse();
    }
    // The Enter that ends a code must press no button; a person's Enter comes alone.
    if (event.key === 'Enter' && isGoingOn && !isTextField(document.activeElement)) swallow(event);
    const character = characterOf(event);
    if (!character || character === '\0') return;
    const step = stepReadBuffer(buffer, convertStringToHex(character), affixes);
    buffer = step.buffer;
    const code = step.dataHex && convertHexToString(step.dataHex);
    if (!code || !(raw || code.trim())) return;
    if (amount && isScannedIntoAmount(code)) {
      swallow(event);
      restoreAmount(amount);
    }
    onCode(code);
  };
  window.addEventListener('keydown', onKeyDown, true);
  return () => window.removeEventListener('keydown', onKeyDown, true);
}

/**
 * Calls back with each code that the cashpoint's barcode scanner reads, as long as the component is on screen. `raw`
 * gives every key by itself, to learn what a scanner sends before and after its codes.
 */
export function useBarcodeScanner(onCode: (code: string) => void, raw = false): void {
  const latest = useLatest(onCode);
  const scanner = useSelector((state) => getScannerDevice(selectDevices(state)));
  const isOn = raw || scanner !== undefined;
  const { prefix, suffix } = raw ? NO_AFFIXES : affixesOf(scanner);
  useEffect(
    () => (isOn ? listen({ prefix, suffix }, raw, (code) => latest.current(code)) : undefined),
    [isOn, prefix, suffix, raw, latest],
  );
}
