import materialIcons from '@iconify-json/ic/icons.json';
import ionicons from '@iconify-json/ion/icons.json';
import communityIcons from '@iconify-json/mdi/icons.json';
import { expect, test } from 'vitest';
import { findPicture } from './usedIcons';

test.each([
  ['close', 24, materialIcons.icons['baseline-close']],
  ['Ionicons/close', 512, ionicons.icons.close],
  ['receipt-outline', 512, ionicons.icons['receipt-outline']],
  ['printer', 24, communityIcons.icons.printer],
  ['info-outline', 24, communityIcons.icons['information-outline']],
  ['MaterialIcons/pencil-outline', 24, communityIcons.icons['pencil-outline']],
  ['MaterialDesignIcons/cog-outline', 24, communityIcons.icons['cog-outline']],
])('the icon %s has its picture', (name, width, { body }) => {
  expect(findPicture(name)).toEqual({ width, body });
});

test('a text that only looks like the name of an icon has none', () => {
  expect(findPicture('constructor')).toBeUndefined();
});
