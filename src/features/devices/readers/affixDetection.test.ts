import { expect, test } from 'vitest';
import { classifyCapturedKeys, detectAffixes } from './affixDetection';
import type { CapturedKey } from './keys';
import { toCapturedKey } from './keys';

const NAMED: Record<string, number> = { Shift: 16, Enter: 13, Control: 17 };

/** "Shift", "^Þ" for a key that is held with Shift, "|" for a pause. */
function type(...pressed: string[]): CapturedKey[] {
  let timeStamp = 0;
  return pressed.flatMap((name) => {
    timeStamp += name === '|' ? 300 : 10;
    if (name === '|') return [];
    const shiftKey = name.length === 2 && name.startsWith('^');
    const key = shiftKey ? name.slice(1) : name;
    const keyCode = NAMED[key] ?? { Þ: 0xde, Ý: 0xdd }[key] ?? key.toUpperCase().charCodeAt(0);
    const event = { key, keyCode, code: '', shiftKey, ctrlKey: false, altKey: false, metaKey: false, timeStamp };
    return [toCapturedKey(event)];
  });
}

const KB111 = ['Shift', '^Þ', '1', '2', '3', 'Shift', '^Ý', 'Enter'];

test.each([
  ['the keys around the number', KB111, { prefix: '0x10DE', suffix: '0x10DD0D', cardData: '123' }],
  ['no prefix where there is none', ['1', '2', 'Enter'], { prefix: '', suffix: '0x0D', cardData: '12' }],
  [
    'a capital letter as part of the number',
    [';', 'Shift', '^A', '7', '?', 'Enter'],
    { prefix: '0x3B', suffix: '0x3F0D', cardData: 'A7' },
  ],
  [
    'the first of two swipes, after a key that slipped',
    ['Enter', '|', ...KB111, '|', '9', 'Enter'],
    { prefix: '0x10DE', suffix: '0x10DD0D', cardData: '123' },
  ],
  ['nothing where nothing follows the number', ['1', '2', '3'], null],
  ['nothing without a card', ['Enter'], null],
])('a swipe shows %s', (_, keys, found) => {
  expect(detectAffixes(type(...keys))).toEqual(found);
});

test('the settings tell what is cut off from what is read', () => {
  const affixes = { prefix: '10DE', suffix: '10DD0D' };
  const keys = type('Control', ...KB111, '|', '7');
  expect(classifyCapturedKeys(keys, affixes)).toEqual([
    'ignored',
    'prefix',
    'prefix',
    'data',
    'data',
    'data',
    'suffix',
    'suffix',
    'suffix',
    'unmatched',
  ]);
});
