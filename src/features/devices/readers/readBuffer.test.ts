import { expect, test } from 'vitest';
import { convertHexToString, convertStringToHex, normalizeAffixHex } from './hex';
import { stepReadBuffer } from './readBuffer';

/** What comes of keys that are typed without a pause. */
function read(keys: string, prefix: string | null, suffix: string | null): string[] {
  const affixes = { prefix: normalizeAffixHex(prefix), suffix: normalizeAffixHex(suffix) };
  let buffer = '';
  return [...keys].flatMap((key) => {
    const step = stepReadBuffer(buffer, convertStringToHex(key), affixes);
    buffer = step.buffer;
    return step.dataHex ? convertHexToString(step.dataHex) : [];
  });
}

test.each([
  ['one code at its closing Enter', '123\r', null, '0x0D', ['123']],
  ['two codes in a row', '123\r456\r', null, '0x0D', ['123', '456']],
  ['a NUL in the settings is never typed', '123\r', null, '0x000D', ['123']],
  ['framed by both', '\u0002ÄÖ7\r', '0x02', '0x0D', ['ÄÖ7']],
  ['not after something else was typed', 'X\u0002123\r', '0x02', '0x0D', []],
  ['nothing between the frames', '\r\r12\r', null, '0x0D', ['12']],
  ['every key where nothing frames them', 'ab', null, null, ['a', 'b']],
])('a scanner is read: %s', (_name, keys, prefix, suffix, codes) => {
  expect(read(keys, prefix, suffix)).toEqual(codes);
});
