/*
 * Checks `placeMenu` on plain numbers, without a page: each case gives an anchor, a menu's height,
 * a room and the expected corner.
 */
import { expect, it } from 'vitest';
import { placeMenu } from './menuPlace';

const room = { top: 0, left: 0, right: 1000, bottom: 800 };
const anchorAt = (left: number, top: number) => ({ left, top, right: left + 100, bottom: top + 40 });

// The menu is 250 wide throughout. From 880 it would end at 1130, past 1000, so it ends with its
// anchor at 980 and begins at 730. The anchor at 950 itself ends at 1050, so the room's edge
// counts: 1000 - 250 = 750.
it.each([
  ['below its anchor', anchorAt(50, 100), 400, room, { x: 50, y: 140 }],
  ['above an anchor near the lower edge', anchorAt(50, 700), 400, room, { x: 50, y: 300 }],
  ['at the upper edge when it fits neither way', anchorAt(50, 200), 400, { ...room, bottom: 500 }, { x: 50, y: 0 }],
  ['to the left of where its anchor ends, near the right edge', anchorAt(880, 100), 400, room, { x: 730, y: 140 }],
  ['inside the right edge', anchorAt(950, 100), 400, room, { x: 750, y: 140 }],
  ["inside a sheet's body", anchorAt(50, 410), 300, { ...room, top: 400, bottom: 700 }, { x: 50, y: 400 }],
  [
    'at the left edge of a room that is too narrow',
    anchorAt(60, 100),
    40,
    { ...room, left: 20, right: 200 },
    { x: 20, y: 140 },
  ],
])('opens a menu %s', (_, anchor, height, where, place) => {
  expect(placeMenu(anchor, { width: 250, height }, where)).toEqual(place);
});
