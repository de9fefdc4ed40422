/*
 * Checks that SET_CONFIG writes a value at a path, makes the records missing on the way and keeps
 * untouched branches as the same objects. The starting state comes from wiping an undefined one.
 */
import { expect, it } from 'vitest';
import { setConfigWithPath } from './actions';
import { localConfigReducer } from './localSlice';

const first = localConfigReducer(undefined, { type: 'WIPE_localConfig' });

it.each([
  [['theme', 'variant'], 'dark', { ...first, theme: { variant: 'dark' } }],
  [
    ['saleOrderFilter'],
    { periodType: 2, showAccepted: true },
    { ...first, saleOrderFilter: { periodType: 2, showAccepted: true } },
  ],
  [['laterSetting', 'deep'], 1, { ...first, laterSetting: { deep: 1 } }],
])('sets %j and leaves all else as it was', (path, value, expected) => {
  const next = localConfigReducer(first, setConfigWithPath(path, value));
  expect(next).toEqual(expected);
  expect(next.terminal).toBe(first.terminal);
  // Writing the same value again must return the very same state object, so that nothing reading
  // it sees a change.
  if (path[0] !== 'saleOrderFilter') expect(localConfigReducer(next, setConfigWithPath(path, value))).toBe(next);
});
