/*
 * Pins the colour helpers to exact hex results, with short and alpha forms, a share above 1 and
 * channels held at 0 or 255.
 */
import { expect, test } from 'vitest';
import { changeRGBColorByOffset, darkenColor, lightenColor } from './colors';

// "3a" is 58, and 58 × 0.85 = 49.3 rounds to 49, "31".
test.each([
  [darkenColor('#3a6b9e', 0.15), '#315b86'],
  [lightenColor('#3a6b9e', 0.25), '#6b90b6'],
  [lightenColor('#3a6b9e80', 0.25), '#6b90b680'],
  [darkenColor('#36a', 0), '#3366aa'],
  [darkenColor('#3a6b9e', 1.5), '#3a6b9e'],
  [darkenColor('blue', 0.15), 'blue'],
  [changeRGBColorByOffset('#3a6b9e', 'green', -47), '#3a3c9e'],
  // A pure red button in the pink theme, where every button loses green.
  [changeRGBColorByOffset('#ff0000', 'green', -47), '#ff0000'],
  [changeRGBColorByOffset('#f00', 'blue', 300), '#ff00ff'],
])('a button colour of the back office, shaded for a theme: %s', (shaded, expected) => {
  expect(shaded).toBe(expected);
});
