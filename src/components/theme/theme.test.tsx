// @vitest-environment jsdom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { cx } from './cx';
import { DeviceType, deviceTypeOf, useDeviceType } from './deviceType';
import { makeThemedStyles } from './makeThemedStyles';
import { ThemeProvider } from './ThemeProvider';

/**
 * The web rows give a window size with no orientation of their own; the three widths sit right at
 * the limits, so 1200 is the first Desktop width and 1023 is still Mobile.
 */
const web = { platformName: 'web', isTablet: false, isPortrait: false, height: 800 } as const;
/**
 * At 160 units to the inch, 1280 by 800 has a diagonal of about 9.4 inches and 2400 by 1600 one of
 * about 18, which is where the names of the tablet rows come from.
 */
const tablet = { platformName: 'android', isTablet: true, isPortrait: false } as const;

test.each([
  ['a window of 1200', { ...web, width: 1200 }, DeviceType.Desktop],
  ['a window of 1199', { ...web, width: 1199 }, DeviceType.Tablet],
  ['a window of 1023', { ...web, width: 1023 }, DeviceType.Mobile],
  ['a phone', { ...tablet, isTablet: false, width: 800, height: 360 }, DeviceType.Mobile],
  ['a tablet held upright', { ...tablet, isPortrait: true, width: 800, height: 1280 }, DeviceType.Mobile],
  ['a tablet of 9 inches', { ...tablet, width: 1280, height: 800 }, DeviceType.Tablet],
  ['a tablet of 18 inches', { ...tablet, width: 2400, height: 1600 }, DeviceType.Desktop],
  ['a tablet that says so', { ...tablet, width: 2400, height: 1600, ownWord: 'handheld' }, DeviceType.Tablet],
  ['a phone that says so', { ...tablet, width: 1280, height: 800, ownWord: 'mobile' }, DeviceType.Mobile],
  ['a large iPad', { ...tablet, platformName: 'ios', width: 2400, height: 1600 }, DeviceType.Tablet],
] as const)('%s', (_, device, expected) => {
  expect(deviceTypeOf(device)).toBe(expected);
});

/**
 * `card` depends on both the theme and the device class, so a change of either must show in it.
 * `faint` depends on neither and sets the same property as `card`, which lets the last test see
 * which of the two holds.
 */
const useStyles = makeThemedStyles((theme, deviceType: DeviceType) => ({
  card: {
    color: theme.colors.font.primary,
    padding: theme.sizing.spacing[40],
    display: deviceType === DeviceType.Mobile ? 'block' : 'flex',
  },
  faint: { color: 'gray' },
}));

/**
 * Each component adds its name when React draws it. A test empties the list just before the step
 * whose redraws it wants to count.
 */
let drawings: string[] = [];

function Card() {
  drawings.push('card');
  const styles = useStyles(useDeviceType());
  return <div data-testid="card" className={styles.card} />;
}

/**
 * Reads no theme and no device class, so nothing but a redraw from above could put its name in the
 * list.
 */
function Plain() {
  drawings.push('plain');
  return <div>10.00</div>;
}

/**
 * Both paragraphs use the same two classes in opposite order, so the order in the stylesheet alone
 * cannot give both expected colours.
 */
function Overlaid() {
  const styles = useStyles(DeviceType.Mobile);
  return (
    <>
      <p className={cx(styles.card, styles.faint)}>1</p>
      <p className={cx(styles.faint, styles.card)}>2</p>
    </>
  );
}

function resize(width: number): void {
  // Setting the width fires no event in jsdom, so the event is sent by hand. The width also
  // outlives the test: `cleanup` does not set it back.
  window.innerWidth = width;
  window.dispatchEvent(new Event('resize'));
}

/**
 * Kept outside the tests so that every render passes the very same elements. React skips children
 * whose element has not changed; written inline, `Plain` would be drawn again on each rerender and
 * the test would fail.
 */
const content = (
  <>
    <Card />
    <Plain />
  </>
);

afterEach(() => {
  cleanup();
  drawings = [];
});

test('a change of theme or device class restyles what has styles, and draws nothing else again', () => {
  resize(1300);
  const page = render(<ThemeProvider variant="light">{content}</ThemeProvider>);
  // A function, because a new theme or class may give the element another class name, and the
  // style has to be read afresh.
  const style = () => getComputedStyle(page.getByTestId('card'));
  expect([style().color, style().padding, style().display]).toEqual(['rgb(25, 25, 30)', '20px', 'flex']);

  drawings = [];
  page.rerender(<ThemeProvider variant="dark">{content}</ThemeProvider>);
  expect([style().color, drawings]).toEqual(['rgb(189, 189, 193)', ['card']]);

  drawings = [];
  // From 1300 to 1250 the window stays Desktop, so not even `Card` may be drawn again; 800 crosses
  // into Mobile.
  act(() => resize(1250));
  expect(drawings).toEqual([]);
  act(() => resize(800));
  // A set, because it matters who was drawn and not how many times.
  expect([style().padding, style().display, new Set(drawings)]).toEqual(['12px', 'block', new Set(['card'])]);
});

test('a theme once called "default" is the light one', () => {
  const page = render(<ThemeProvider variant="default">{content}</ThemeProvider>);
  expect(getComputedStyle(page.getByTestId('card')).color).toBe('rgb(25, 25, 30)');
});

test('of two classes the later one holds, whichever was made first', () => {
  // There is no ThemeProvider here, so the styles fall back on a theme whose font colour is the
  // light one.
  const page = render(<Overlaid />);
  const colors = ['1', '2'].map((text) => getComputedStyle(page.getByText(text)).color);
  expect(colors).toEqual(['rgb(128, 128, 128)', 'rgb(25, 25, 30)']);
});
