import { expect, test } from 'vitest';
import type { Invoice } from '../types';
import { isShownElsewhere, withoutCashpoint } from './shownIn';

test.each([
  ['4,', '', false],
  ['2,4,', '2,', true],
  ['2,14,', undefined, true],
  ['', undefined, false],
  [null, undefined, false],
])('a bill open at "%s" is left by cashpoint 4', (openedIn, left, isElsewhere) => {
  expect(withoutCashpoint(openedIn, 4)).toBe(left);
  expect(isShownElsewhere({ currentlyOpenedInPos: openedIn } as Invoice, 4)).toBe(isElsewhere);
});
