/*
 * Runs the component gallery in a browser and checks what needs real layout, focus, touch and
 * network. One gallery is opened for the whole run, and each test opens pages on it that are left
 * again afterwards. Accessibility is judged by axe inside the page, while fingers are played
 * through the DevTools protocol, so the browser itself decides what becomes a click. The tests
 * find their elements by role, text or test id, which makes those part of what the gallery must
 * keep.
 */
import { readFile } from 'node:fs/promises';
import type { AxeResults } from 'axe-core';
import type { Locator } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Gallery } from '../../../scripts/galleryPage';
import { openGallery } from '../../../scripts/galleryPage';

let gallery: Gallery;

beforeAll(async () => {
  gallery = await openGallery();
}, 60_000);
afterEach(() => gallery.leave());
// Where openGallery failed, gallery is still unset; the question mark keeps a second error from
// covering the first.
afterAll(() => gallery?.close());

async function findFaults(theme: 'light' | 'pink' | 'dark', width: number): Promise<string[]> {
  const page = await gallery.open({ theme, width });
  // The script puts axe into the page as a global, which the next line calls. Its path is relative
  // to the working directory, so the tests must start where node_modules lies.
  await page.evaluate(await readFile('node_modules/axe-core/axe.min.js', 'utf8'));
  const { violations } = await page.evaluate<AxeResults>('axe.run({ resultTypes: ["violations"] })');
  // One text for each element at fault, so that a failed comparison with the empty list names
  // theme, rule and markup.
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${theme}: ${id}: ${html}`));
}

test('people who see badly or hear the page get on with it', async () => {
  const faults = await Promise.all([findFaults('light', 390), findFaults('pink', 1100), findFaults('dark', 1600)]);
  expect(faults.flat()).toEqual([]);
}, 120_000);

test('Tab reaches every control in reading order, and each one shows it', async () => {
  const page = await gallery.open({
    only: ['ActionButton', 'Button', 'Controls', 'RoundIconButton', 'Rows', 'TextInput'],
  });
  const reached = await page.evaluate<number>(() => {
    // Disabled controls are left out because Tab passes them by. The numbers follow document
    // order, which is the order expected of Tab.
    const controls = [...document.querySelectorAll<HTMLElement>('button:enabled, input:enabled, textarea:enabled')];
    controls.forEach((control, index) => {
      control.dataset.place = String(index);
    });
    return controls.length;
  });
  // Without a lower bound, a page that drew nothing would pass: no controls, no places, two equal
  // lists.
  expect(reached).toBeGreaterThan(80);
  const places: string[] = [];
  for (let index = 0; index < reached; index += 1) {
    await page.keyboard.press('Tab');
    places.push(
      await page.evaluate(() => {
        const control = document.activeElement as HTMLElement;
        // The outline may be drawn by a frame around the control, as FieldButton takes it off its
        // inner button, so parent and grandparent count too.
        const shown = [control, control.parentElement?.parentElement, control.parentElement];
        const isShown = shown.some((element) => element && getComputedStyle(element).outlineStyle !== 'none');
        return `${control.dataset.place}${isShown ? '' : ` hides the focus: ${control.outerHTML}`}`;
      }),
    );
  }
  // Were control 3 skipped, '4' would stand at index 3 and fail; a hidden focus fails by the text
  // added to its number.
  expect(places).toEqual(places.map((_, index) => String(index)));
}, 120_000);

/** Puts a finger on the element, slides it and lifts it; gives what the element made of it. */
async function touch(element: Locator, slide: { x?: number; y?: number }) {
  await element.evaluate((button) => {
    button.dataset.presses = '';
    button.addEventListener('click', () => {
      button.dataset.presses += 'pressed ';
    });
  });
  const box = await element.boundingBox();
  const { x, y } = { x: (box?.x ?? 0) + 10, y: (box?.y ?? 0) + (box?.height ?? 0) / 2 };
  const session = await element.page().context().newCDPSession(element.page());
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints });
  await send('touchStart', { x, y });
  // Asked between touchStart and the first move: the pressed look must be there while the finger
  // is still down.
  const isShownAtOnce = await element.evaluate((button) => 'pressed' in button.dataset);
  // Two moves, as a finger makes them: a slide of 24 goes to 12, then 24.
  for (const share of [0.5, 1]) {
    await send('touchMove', { x: x + (slide.x ?? 0) * share, y: y + (slide.y ?? 0) * share });
  }
  await send('touchEnd');
  // The click follows the lifted finger, so two frames pass before the presses are read.
  await element.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))));
  return { isShownAtOnce, presses: (await element.getAttribute('data-presses'))?.trim() };
}

test('a button reacts at once, and counts the press of a wet finger that slips, but no swipe', async () => {
  const page = await gallery.open({ only: ['Controls', 'Lists'], hasTouch: true });
  const isShownAtOnce = true;
  expect(await touch(page.getByTestId('pinPadBtn1'), {})).toEqual({ isShownAtOnce, presses: 'pressed' });
  expect(await touch(page.getByTestId('pinPadBtn4'), { x: 24 })).toEqual({ isShownAtOnce, presses: 'pressed' });
  expect(await touch(page.getByTestId('pinPadBtn7'), { x: 60 })).toEqual({ isShownAtOnce, presses: '' });
  const row = page.getByTestId('clients').getByRole('button', { name: 'Client 3', exact: true });
  // boundingBox doesn't scroll, and a touch outside the window would miss the row.
  await row.scrollIntoViewIfNeeded();
  expect(await touch(row, { y: -24 })).toEqual({ isShownAtOnce, presses: '' });
});

test('two thumbs lose no digit when the second comes before the first has gone, and a palm types none', async () => {
  const page = await gallery.open({ only: ['Controls'], hasTouch: true });
  // The array stays in the page and the handle points to it, so each poll reads the digits typed
  // by then.
  const typed = await page.evaluateHandle(() => {
    const digits: (string | undefined)[] = [];
    document.addEventListener('click', ({ target }) => digits.push((target as HTMLElement).textContent));
    return digits;
  });
  const session = await page.context().newCDPSession(page);
  const point = async (key: number) => {
    const box = await page.getByTestId(`pinPadBtn${key}`).boundingBox();
    return { x: (box?.x ?? 0) + 20, y: (box?.y ?? 0) + 20, id: key };
  };
  const [one, five, nine] = [await point(1), await point(5), await point(9)];
  const send = (type: 'touchStart' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints });
  await send('touchStart', one);
  // A touch event lists all fingers that are down, so the first is named again; its id tells the
  // browser that it is the same one.
  await send('touchStart', one, five);
  await send('touchEnd');
  await expect.poll(() => typed.jsonValue()).toEqual(['1', '5']);

  await send('touchStart', nine);
  // Held this long, the 9 counts as a resting palm: the 1 pressed beside it is typed, the 9 isn't.
  await page.waitForTimeout(600);
  await send('touchStart', nine, one);
  await send('touchEnd');
  await expect.poll(() => typed.jsonValue()).toEqual(['1', '5', '1']);
});

test('of 10,000 clients only those in sight exist, to the very last one', async () => {
  const page = await gallery.open({ only: ['Lists'] });
  const list = page.getByTestId('clients');
  const rows = list.getByRole('listitem');
  expect(await rows.count()).toBeLessThan(20);
  // The jump to the end shows that the scroll height stands for all the clients, though few rows
  // are in the document.
  await list.evaluate((element) => element.scrollTo(0, element.scrollHeight));
  await list.getByText('Client 10000', { exact: true }).waitFor();
  expect(await rows.count()).toBeLessThan(20);
});

test('texts are drawn in faces that come with the page, which asks nobody else for anything', async () => {
  const page = await gallery.open();
  const { loaded, files } = await page.evaluate(() => ({
    loaded: [...document.fonts].filter(({ status }) => status === 'loaded').map(({ family }) => family),
    files: performance.getEntriesByType('resource').map(({ name }) => name),
  }));
  expect(loaded).toEqual(expect.arrayContaining(['IBM Plex Sans Variable', 'Red Hat Display Variable']));
  // The address ends in a slash, so a longer host that merely begins alike doesn't pass as the
  // page's own.
  expect(files.filter((file) => !file.startsWith(new URL('/', page.url()).href))).toEqual([]);
});
