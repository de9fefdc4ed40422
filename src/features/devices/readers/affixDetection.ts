import type { CapturedKey } from './keys';
import type { Affixes } from './readBuffer';
import { BUFFER_CLEAR_TIMEOUT_MS, stepReadBuffer } from './readBuffer';

/** As the settings keep what a reader sends. */
export const formatHex = (hex: string): string => `0x${hex}`;

/** A reader types without pauses: what comes after one is something new. */
export const isBufferReset = (previous: CapturedKey | undefined, key: CapturedKey): boolean =>
  previous !== undefined && key.time - previous.time > BUFFER_CLEAR_TIMEOUT_MS;

const isData = (key: CapturedKey | undefined): boolean => /^[A-Z\d]$/i.test(key?.char ?? '');

/** Each swipe by itself. */
function burstsOf(keys: readonly CapturedKey[]): CapturedKey[][] {
  const bursts: CapturedKey[][] = [];
  keys.forEach((key, index) => {
    if (index === 0 || isBufferReset(keys[index - 1], key)) bursts.push([]);
    if (key.hex) bursts.at(-1)?.push(key);
  });
  return bursts;
}

const ENTER = '0D';

/**
 * What a reader sends before and after a card's number, which has letters and digits only. Nothing when nothing follows the
 * number: the end of such a card couldn't be told.
 */
export function detectAffixes(
  keys: readonly CapturedKey[],
): { prefix: string; suffix: string; cardData: string } | null {
  const swipe = burstsOf(keys).find((burst) => burst.some(isData)) ?? [];
  // The Shift of a capital letter belongs to it.
  const counts = swipe.map((key, index) => isData(key) || (key.pressedKey === 'Shift' && isData(swipe[index + 1])));
  const start = counts.indexOf(true);
  const length = counts.indexOf(false, start) - start;
  if (start < 0 || length < 0) return null;
  const behind = swipe.slice(start + length);
  const isOver = behind.findIndex((key, index) => key.hex === ENTER || counts[start + length + index + 1]);
  const suffix = isOver < 0 ? behind : behind.slice(0, isOver + 1);
  const hexOf = (part: CapturedKey[]): string => formatHex(part.map(({ hex }) => hex).join(''));
  return {
    prefix: start > 0 ? hexOf(swipe.slice(0, start)) : '',
    suffix: hexOf(suffix),
    cardData: swipe
      .slice(start, start + length)
      .map(({ char }) => char)
      .join(''),
  };
}

export type KeyRole = 'prefix' | 'data' | 'suffix' | 'ignored' | 'unmatched';

/** What each key is to a reader with these affixes. */
export function classifyCapturedKeys(keys: readonly CapturedKey[], affixes: Affixes): KeyRole[] {
  const roles = keys.map((): KeyRole => 'unmatched');
  let buffer = '';
  let pending: { index: number; start: number; end: number }[] = [];
  keys.forEach((key, index) => {
    if (isBufferReset(keys[index - 1], key)) {
      buffer = '';
      pending = [];
    }
    const step = key.hex ? stepReadBuffer(buffer, key.hex, affixes) : { buffer };
    if (step.buffer === buffer && !step.dataHex) {
      roles[index] = 'ignored';
      return;
    }
    pending.push({ index, start: buffer.length, end: buffer.length + (key.hex?.length ?? 0) });
    buffer = step.buffer;
    if (!step.dataHex) return;
    const dataStart = affixes.prefix.length;
    const dataEnd = dataStart + step.dataHex.length;
    for (const { index: at, start, end } of pending) {
      if (end <= dataStart) roles[at] = 'prefix';
      else roles[at] = start >= dataEnd ? 'suffix' : 'data';
    }
    pending = [];
  });
  return roles;
}
