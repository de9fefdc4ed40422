/*
 * Checks what setting gives for a keyword from a small state built by hand: the fallback where the
 * shop says nothing, the value where it does, and the same result on a repeated read.
 */
import { expect, test } from 'vitest';
import type { RootState } from '@/core/store/state';
import type { SettingKeyword } from './settings';
import { setting } from './settings';
import type { PosConfigEntry } from './types';

/**
 * Only the config branch exists, and the cast hides that from the type checker. A setting that
 * reads another branch needs it added here.
 */
const shop = (settings: Record<string, PosConfigEntry>, standAloneUser: PosConfigEntry[] = []) =>
  ({
    config: { posConfigV2: settings, config: [], posConfig: [], vx4000Config: standAloneUser, deliveryConfig: [] },
  }) as unknown as RootState;

// The rows show that fallbacks differ by keyword: an entry holding null gives true for
// enableClientCode, as a missing one does, but false for webOrderPrintOnConfirm, where a missing
// one gives undefined. For autoLogOff, 0 seconds becomes 30.
test.each<[what: string, keyword: SettingKeyword, entry: PosConfigEntry | undefined, value: unknown]>([
  ['guests are told apart in a shop that says nothing', 'enableClientCode', undefined, true],
  ['an entry without a value says nothing either', 'enableClientCode', { intValue: null }, true],
  ['0 is a value', 'cashInOutChecks', { intValue: 0 }, 0],
  ['a shop that says nothing leaves it to the deliveries', 'webOrderPrintOnConfirm', undefined, undefined],
  ['here also an empty entry decides', 'webOrderPrintOnConfirm', { booleanValue: null }, false],
  [
    'nobody is logged out after no time at all',
    'autoLogOff',
    { intValue: 1, floatValue: 0 },
    { isOn: true, seconds: 30 },
  ],
])('%s', (_what, keyword, entry, value) => {
  // Without an entry the keyword is left out altogether, not held as undefined.
  const state = shop(entry ? { [keyword]: entry } : {});
  expect(setting(state, keyword)).toEqual(value);
  // Whoever draws by it isn't drawn again for a new record.
  expect(setting(state, keyword)).toBe(setting(state, keyword));
});

test('a keyword is found however the back office spells it', () => {
  expect(setting(shop({}, [{ keyword: 'STANDALONEUSERID', intValue: 9 }]), 'standAloneUserID')).toBe(9);
});
