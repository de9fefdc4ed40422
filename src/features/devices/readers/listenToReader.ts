import { isTextField } from '@/core/platform/keyboard';
import { convertHexToString, normalizeAffixHex } from './hex';
import { getKeyHex } from './keys';
import type { Affixes } from './readBuffer';
import { BUFFER_CLEAR_TIMEOUT_MS, stepReadBuffer } from './readBuffer';
import { amountInUse, isScannedIntoAmount, restoreAmount } from './scannedAmount';

const ENTER = '0D';

/** A reader without a suffix of its own ends with Enter, as all do when they come out of their box. */
export const affixesOf = (reader: { customPrefix?: string | null; customSufix?: string | null } = {}): Affixes => ({
  prefix: normalizeAffixHex(reader.customPrefix),
  suffix: normalizeAffixHex(reader.customSufix) || ENTER,
});

/** The Enter that ends a code must press no button. */
function swallow(event: KeyboardEvent): void {
  event.preventDefault();
  event.stopPropagation();
}

/** For whatever hears the keys of a reader: its Enter stays without effect outside of text fields. */
export function keepEnterFromButtons(event: KeyboardEvent): void {
  if (event.key === 'Enter' && !isTextField(document.activeElement)) swallow(event);
}

/** By these a person gets to a button, and then presses it with Enter. No code is made of them alone. */
const WAYS_TO_A_BUTTON = new Set(['Tab', 'Shift', 'ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight']);

interface ReaderKeys {
  affixes: Affixes;
  /** A key as the affixes are written; null for one that the reader doesn't mean. */
  hexOf: (event: KeyboardEvent) => string | null;
  /** Whether a text comes from this reader, and not from another or a person who types as fast. `keys`: all in hex. */
  isRead?: (text: string, keys: string) => boolean;
}

/** Hears a reader that types like a keyboard. Gives the function that stops listening. */
export function listenToReader({ affixes, hexOf, isRead }: ReaderKeys, onText: (text: string) => void): () => void {
  let buffer = '';
  let keys = '';
  let isCode = false;
  let lastKeyAt = Number.NEGATIVE_INFINITY;
  let amount: ReturnType<typeof amountInUse> = null;
  const onKeyDown = (event: KeyboardEvent): void => {
    // When the key was pressed, not when it is heard: a till that is busy with one product hears the next one late.
    const isGoingOn = event.timeStamp - lastKeyAt <= BUFFER_CLEAR_TIMEOUT_MS;
    lastKeyAt = event.timeStamp;
    if (!isGoingOn) {
      buffer = '';
      keys = '';
      isCode = false;
      amount = amountInUse();
    }
    const isPersons = event.key === 'Enter' && !isCode;
    isCode ||= !WAYS_TO_A_BUTTON.has(event.key);
    if (isPersons) {
      buffer = '';
      keys = '';
    } else keepEnterFromButtons(event);
    keys += getKeyHex(event) ?? '';
    const hex = hexOf(event);
    if (!hex || hex === '00') return;
    const step = stepReadBuffer(buffer, hex, affixes);
    buffer = step.buffer;
    const text = step.dataHex && convertHexToString(step.dataHex);
    if (!text?.trim() || isRead?.(text, keys) === false) return;
    if (amount && isScannedIntoAmount(text)) {
      swallow(event);
      restoreAmount(amount);
    }
    onText(text);
  };
  window.addEventListener('keydown', onKeyDown, true);
  return () => window.removeEventListener('keydown', onKeyDown, true);
}
