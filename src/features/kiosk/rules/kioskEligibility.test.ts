/*
 * Checks the kiosk verdicts by changing a few fields of one sample tablet and evaluating each
 * variant with the switch off and on. The device's own flags are changed along with the sizes,
 * because a flag that differs from the computed result turns the verdict into unreliable
 * measurements, which the last table row does on purpose.
 */
import { expect, test, vi } from 'vitest';
import type { KioskDisplayMetrics } from '../types';
import { describeKioskEligibility, effectiveDpi, evaluateKioskEligibility } from './kioskEligibility';

vi.mock('@/core/platform/platform', () => ({ platformVersion: '33' }));

/**
 * The short side of 5 inches passes the 3.5 for a tablet, while the width of 8 misses the 9 for a
 * wide one, so the switch decides.
 */
const tablet: KioskDisplayMetrics = {
  widthInInches: 8,
  heightInInches: 5,
  widthInDp: 1280,
  heightInDp: 800,
  density: 1.5,
  xdpi: 240,
  ydpi: 240,
  densityDpi: 240,
  densityIsValid: true,
  isTabletSized: true,
  widthRequiresKioskMode: false,
  isLandscape: true,
  nfcStatus: 'enabled',
};
const wide = { widthInInches: 10, heightInInches: 6, widthRequiresKioskMode: true };
const phone = { widthInInches: 2.5, heightInInches: 5.5, isTabletSized: false };
/** The display is then measured in other units. */
const odd = { density: 0, densityIsValid: false, widthRequiresKioskMode: true };

// With density 0 the sizes are compared in dp, 1280 against 650 and 800 against 500, so the odd
// display applies even with the switch off.
test.each<[string, Partial<KioskDisplayMetrics>, string, [off: boolean, on: boolean]]>([
  ['a small tablet', {}, 'appliesWithSwitch', [false, true]],
  ['a wide tablet', wide, 'appliesAutomatically', [true, true]],
  ['a phone', phone, 'neverApplies', [false, false]],
  ['a display with odd measurements', odd, 'measurementsUnreliable', [true, true]],
  ['a device that disagrees', { isTabletSized: false }, 'measurementsUnreliable', [false, true]],
])('%s', (_device, differences, verdict, applies) => {
  const results = [false, true].map((isOn) => evaluateKioskEligibility({ ...tablet, ...differences }, isOn));
  expect(results.map((result) => result.verdict)).toEqual([verdict, verdict]);
  expect(results.map((result) => result.kioskModeApplies)).toEqual(applies);
});

test('without NFC the kiosk screen never shows, whatever the display', () => {
  const result = evaluateKioskEligibility({ ...tablet, nfcStatus: 'disabled' }, false);
  expect([result.tapToPayUnreachable, result.verdict]).toEqual([true, 'appliesWithSwitch']);
  expect(evaluateKioskEligibility(tablet, false).tapToPayUnreachable).toBe(false);
});

test('tells the log what was measured, and takes the sound one of two axes', () => {
  expect(describeKioskEligibility(null, true)).toBe('kioskEligibility=unavailable');
  expect(describeKioskEligibility(tablet, true)).toBe(
    'widthIn=8.00, heightIn=5.00, densityIsValid=true, isTabletSized=true, widthRequiresKioskMode=false, kioskModeApplies=true, landscape=true',
  );
  // 400 is more than 260 × 1.5 = 390, so the smaller value is taken; with 300 the limit is 450 and
  // the first value stays.
  expect([effectiveDpi(400, 260), effectiveDpi(400, 300)]).toEqual([260, 400]);
});
