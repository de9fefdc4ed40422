/*
 * Checks the arithmetic for the places of the chairs and for the zoom that fits a room into its
 * window.
 */
import { expect, test } from 'vitest';
import type { TableOnPlan } from '../types';
import { chairsOf } from './chairPlaces';
import { fitOf } from './usePanZoom';

// Three chairs on 60 have 20 each, which is just enough; four have only 15, so one mark begins at
// 60 / 2 - 30 = 0.
test.each([
  ['as many chairs as have room', 60, 3, [0, 20, 40], false],
  ['a number where they have none', 60, 4, [0], true],
])('a side shows %s', (_, width, chairsTop, places, isMark) => {
  expect(chairsOf({ width, chairsTop } as TableOnPlan)).toEqual([{ side: 'top', count: chairsTop, places, isMark }]);
});

// The tighter direction decides: 800 / 1000 = 0.8 is less than 600 / 500 = 1.2.
test.each([
  ['shrinks into a small window', 800, 600, 0.8],
  ['is never enlarged', 1200, 900, 1],
  ['is drawn before its window is measured', 0, 0, 1],
])('a room %s', (_, width, height, zoom) => {
  expect(fitOf({ width, height }, { width: 1000, height: 500 })).toBe(zoom);
});
