/*
 * Checks how loaded cashpoints reach the assigned one through the reducer, and how cashpoints are
 * grouped by sale point.
 */
import { expect, it } from 'vitest';
import { groupBySalePoint } from './rules/bySalePoint';
import { cashpointReducer } from './slice';
import type { Cashpoint } from './types';

const bar: Cashpoint = {
  cashpointId: 1,
  cashpointName: 'Bar',
  salepointName: 'B',
  posDeviceId: 'me',
  idCardReader: true,
};

it('follows what the back office changes about its own cashpoint, and only that', () => {
  const bound = cashpointReducer(undefined, { type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint: bar } });
  const others = cashpointReducer(bound, { type: 'Cashpoint/LOAD_SUCCESS', data: [{ cashpointId: 2 }] });
  // The very same object is expected: no loaded id matches 1, so nothing is copied.
  expect(others.assigned).toBe(bound.assigned);
  const moved = { cashpointId: 1, cashpointName: 'Renamed', salepointName: 'Beach', idCardReader: false };
  const after = cashpointReducer(others, { type: 'Cashpoint/LOAD_SUCCESS', data: [moved] });
  // The new name isn't taken over, but the sale point and the card reader flag are.
  expect(after.assigned).toMatchObject({ cashpointName: 'Bar', salepointName: 'Beach', idCardReader: false });
  // Activation brought no list, so the two loads added ids 2 and 1.
  expect(after.cashPoints).toHaveLength(2);
});

it('lists the cashpoints under their sale points', () => {
  const at = (cashpointId: number, salepointName?: string) => ({ cashpointId, salepointName });
  // By localeCompare 'Ä' sorts between 'A' and 'B'; by character codes it would come last.
  const sections = groupBySalePoint([at(1, 'B'), at(2, 'A'), at(3, 'B'), at(4, 'Ä')]);
  expect(sections.map(({ title, data }) => [title, ...data.map(({ cashpointId }) => cashpointId)])).toEqual([
    ['A', 2],
    ['Ä', 4],
    ['B', 1, 3],
  ]);
});
