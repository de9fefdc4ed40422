/*
 * Drives the gallery's specimens in a browser through Playwright, to check what needs real focus,
 * pointer events, layout and scrolling. One gallery serves the whole run: it opens before the
 * first test, is left after each one and closes at the end. A test opens a page with the entries
 * it names, presses its way to a layer by the buttons' names, then reads back the focus, the
 * visible dialogs or the boxes on the screen. The steps wait for a layer to appear or go before
 * they rely on it.
 */
import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Gallery } from '../../../scripts/galleryPage';
import { openGallery } from '../../../scripts/galleryPage';

// Hooks get the longer limit too, since beforeAll has to bring up the gallery before any test can
// begin.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

let gallery: Gallery;
beforeAll(async () => {
  gallery = await openGallery();
});
afterEach(() => gallery.leave());
// Vitest runs this even when beforeAll has failed; gallery is then still undefined, and a plain
// call would add a second error to the real one.
afterAll(() => gallery?.close());

/**
 * Looks by role, which passes over whatever is aria-hidden: a button behind the top layer is not
 * found. Without `exact` a name would also match as part of a longer one.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name });
/**
 * When a layer's root has the focus this gives the text of the whole layer, so a bare button label
 * proves that the button itself has it.
 */
const focusedText = (page: Page) => page.evaluate(() => document.activeElement?.textContent);

async function pressKeys(page: Page, ...keys: string[]): Promise<void> {
  for (const key of keys) await page.keyboard.press(key);
}

test('a dialog holds the focus until Escape gives it back', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Ask').click();
  await dialog(page, 'Date').waitFor();
  const visited: unknown[] = [];
  // The focus starts on the layer, so the first Tab reaches Cancel and the second Confirm. The
  // third finds no stop further on and goes round to Cancel; Shift+Tab goes round the other way to
  // Confirm, then back to Cancel.
  for (const key of ['Tab', 'Tab', 'Tab', 'Shift+Tab', 'Shift+Tab']) {
    await page.keyboard.press(key);
    visited.push(await focusedText(page));
  }
  expect(visited).toEqual(['Cancel', 'Confirm', 'Cancel', 'Confirm', 'Cancel']);
  // arrange hides the page behind from the accessibility tree, so the role finds nothing there;
  // the next step has to go by the text.
  expect(await button(page, 'Read').count()).toBe(0);
  // Focus moved by script does not pass through the Tab handling. onFocusIn returns it to the
  // element that just lost it, which is why Cancel is expected and not the layer's root.
  await page.getByText('Read', { exact: true }).evaluate((behind) => behind.closest('button')?.focus());
  expect(await focusedText(page)).toBe('Cancel');

  await page.keyboard.press('Escape');
  await dialog(page, 'Date').waitFor({ state: 'hidden' });
  expect(await focusedText(page)).toBe('Ask');
});

test('a scan, which ends with Enter, confirms nothing', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Ask').click();
  await dialog(page, 'Date').waitFor();
  // The keys go to whatever has the focus. Were that a button, Enter would click it and the dialog
  // would be gone.
  await pressKeys(page, '4', '7', 'Enter');
  expect(await dialog(page, 'Date').isVisible()).toBe(true);
});

test('only an answer closes a dialog that wants one', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Answer').click();
  await dialog(page, 'Time').waitFor();
  // Tries both kinds of dismissal, 'key' by Escape and 'press' by a click in the window's corner,
  // beside the content.
  await page.keyboard.press('Escape');
  await page.mouse.click(5, 5);
  expect(await dialog(page, 'Time').isVisible()).toBe(true);
  await button(page, 'Confirm').click();
  await dialog(page, 'Time').waitFor({ state: 'hidden' });
});

test('a press beside a dialog closes it, a text marked past its edge does not', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Read').click();
  const text = await page.getByText('Only a close button.').boundingBox();
  await page.mouse.move((text?.x ?? 0) + 5, (text?.y ?? 0) + 5);
  await page.mouse.down();
  await page.mouse.move(5, 5);
  // A click whose press and release hit different elements goes to their common ancestor, which
  // can be the layer's root. The target alone would then look like a press beside; where the press
  // began tells them apart.
  await page.mouse.up();
  expect(await dialog(page, 'Date').isVisible()).toBe(true);
  await page.mouse.click(5, 5);
  await dialog(page, 'Date').waitFor({ state: 'hidden' });
});

test('a dialog without room for its last row tells by a shade that there is more', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Long').click();
  const content = dialog(page, 'Terms').getByTestId('scrollview');
  // Scrolls until `hidden` pixels are left below, then hands back a reader for expect.poll,
  // because the opacity follows the scrolling a frame later.
  const shadeWith = async (hidden: number) => {
    await content.evaluate((list, left) => {
      list.scrollTop = list.scrollHeight - list.clientHeight - left;
    }, hidden);
    // The last child of the scroller's frame is the shade at the end.
    return () =>
      content.evaluate(({ parentElement: frame }) => getComputedStyle(frame?.lastElementChild as Element).opacity);
  };
  // Full opacity with 50 pixels left needs a scrollThreshold of 50 or less; at the default of 200
  // it would be 50 / 200 = 0.25.
  await expect.poll(await shadeWith(50)).toBe('1');
  await expect.poll(await shadeWith(0)).toBe('0');
});

test('two presses confirm once, and cancelling works while the work goes on', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Slow').click();
  await button(page, 'Confirm').dblclick();
  // `force` skips Playwright's wait for a button that can be pressed, so this third press is sent
  // even while the work has it disabled.
  await button(page, 'Confirm').click({ force: true });
  expect(await page.getByText('Confirmed 1 times').isVisible()).toBe(true);
  await button(page, 'Cancel').click();
  await dialog(page, 'Confirm twice').waitFor({ state: 'hidden' });
});

test('the second half of the double press that opened a dialog does not confirm it', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Slow').click();
  // A click event carries its place in a quick series as `detail`; 2 marks the second half of a
  // double press. Sent alone, it must leave the count at 0.
  await button(page, 'Confirm').dispatchEvent('click', { detail: 2 });
  expect(await page.getByText('Confirmed 0 times').isVisible()).toBe(true);
});

test('Escape closes one dialog after the other, the innermost first', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Nested').click();
  await button(page, 'Open the inner one').click();
  await dialog(page, 'Inner').waitFor();
  await page.keyboard.press('Escape');
  // Waiting here keeps the second Escape from arriving while the inner dialog is still open.
  await dialog(page, 'Inner').waitFor({ state: 'hidden' });
  expect(await focusedText(page)).toBe('Open the inner one');
  await page.keyboard.press('Escape');
  await dialog(page, 'Outer').waitFor({ state: 'hidden' });
  expect(await focusedText(page)).toBe('Nested');
});

test('a dialog over another one can be typed into at once', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Nested').click();
  await button(page, 'Open the inner one').click();
  await dialog(page, 'Inner').waitFor();
  // Nothing clicks the field first: the text arrives only if the field took the focus as its
  // dialog opened.
  await page.keyboard.type('Sent back');
  expect(await page.getByRole('textbox').inputValue()).toBe('Sent back');
});

test("a handheld's back key closes what lies over the page, and leaves the page only then", async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  // dispatchEvent gives false once a listener has prevented the default, so false means that a
  // layer used up the press and true that the page may be left.
  const leavesPage = () =>
    page.evaluate(() => document.dispatchEvent(new Event('hardwareBackPress', { cancelable: true })));
  await button(page, 'Ask').click();
  expect(await leavesPage()).toBe(false);
  await dialog(page, 'Date').waitFor({ state: 'hidden' });
  expect(await leavesPage()).toBe(true);
});

test("a toast leaves the buttons of a phone's header free, and takes their place once there is none", async () => {
  const page = await gallery.open({ only: ['Toasts'], width: 390 });
  // The header comes before the toast and is 120 pixels high, so the toast has to start below 120;
  // with the header gone it must move up to less than 60.
  await page.evaluate(() => {
    const header = document.createElement('header');
    header.style.cssText = 'position: fixed; inset: 0 0 auto; height: 120px';
    document.body.append(header);
    // It looks every now and then as well, which would be too late for whoever presses at once.
    window.setInterval = () => 0 as never;
  });
  await button(page, 'Save').click();
  await button(page, 'Confirm').click();
  // Confirm leaves the dialog open, so Escape clears it away; the toast stays and can be measured.
  await page.keyboard.press('Escape');
  const top = async () => (await page.getByText('Saved', { exact: true }).boundingBox())?.y;
  await expect.poll(top).toBeGreaterThan(120);
  await page.evaluate(() => document.querySelector('body > header')?.remove());
  await expect.poll(top).toBeLessThan(60);
});

test('two dialogs that open at the same moment can both be closed', async () => {
  const page = await gallery.open({ only: ['Dialogs'] });
  await button(page, 'Two at once').click();
  await button(page, 'Close').last().click();
  await dialog(page, 'Second').waitFor({ state: 'hidden' });
  // By key: a second press in the same place, as quick as this, would be the other half of the first.
  await button(page, 'Close').press('Enter');
  await dialog(page, 'First').waitFor({ state: 'hidden' });
  // Opened together, one dialog may have taken the focus from the other. giveFocusBack then
  // follows the chain past the closed layer until it comes to the button.
  expect(await focusedText(page)).toBe('Two at once');
});

test('a menu over a sheet closes alone, and its choice reaches the sheet', async () => {
  const page = await gallery.open({ only: ['SheetModal'], width: 390, hasTouch: true });
  await button(page, 'Half sheet').click();
  await button(page, 'Area').click();
  await page.getByRole('menu').waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('menu').waitFor({ state: 'hidden' });
  expect(await focusedText(page)).toBe('Area');
  // Works without a click because the closed menu gave the focus back to Area: Enter opens it
  // again, ArrowDown moves on and the second Enter chooses.
  await pressKeys(page, 'Enter', 'ArrowDown', 'Enter');
  await button(page, 'Area').click();
  // Finding Terrace checked in the reopened menu proves that the choice was kept by the sheet,
  // which must still be open afterwards.
  await page.getByRole('menuitemradio', { name: 'Terrace', checked: true }).click();
  expect(await dialog(page, 'Order').isVisible()).toBe(true);
});

test('a menu of 10,000 draws what is in sight, and keys reach the rest', async () => {
  const page = await gallery.open({ only: ['DropdownMenu'] });
  await button(page, 'Table').click();
  await page.getByRole('menuitemradio', { name: 'Table 5000', checked: true }).waitFor();
  expect(await page.getByRole('menuitemradio').count()).toBeLessThan(20);
  // End goes to row 10,000, which was not drawn before, and ArrowUp to 9999. Reopening the menu
  // then has to bring that row into sight, or it would not be found.
  await pressKeys(page, 'End', 'ArrowUp', 'Enter');
  await button(page, 'Table').click();
  await page.getByRole('menuitemradio', { name: 'Table 9999', checked: true }).waitFor();
});

test('a menu opens at its button also where layers begin further down', async () => {
  const page = await gallery.open({ only: ['DropdownMenu'] });
  await page.evaluate(() => document.documentElement.style.setProperty('--bar-height', '50px'));
  await button(page, 'Table').click();
  // The button is sought by selector and not by role, since the open menu hides it from the
  // accessibility tree.
  const [anchor, menu] = await Promise.all([
    page.locator('button', { hasText: /^Table$/ }).boundingBox(),
    page.getByRole('menu').boundingBox(),
  ]);
  // Both boxes are measured from the window's edge, so a menu that counted the 50 pixels twice
  // would miss. With precision 0 the two may differ by less than half a pixel.
  expect(menu?.y).toBeCloseTo((anchor?.y ?? 0) + (anchor?.height ?? 0), 0);
});

test('a blank belongs to the name that is typed in a menu, and chooses nothing', async () => {
  const page = await gallery.open({ only: ['DropdownMenu'] });
  await button(page, 'Table').click();
  await page.getByRole('menu').press('T');
  // The blank falls in the middle of the name. Taken as a press on the current row it would choose
  // too early, and Table 57 would not be the one checked.
  await page.keyboard.type('able 57');
  await pressKeys(page, 'Enter');
  await button(page, 'Table').click();
  await page.getByRole('menuitemradio', { name: 'Table 57', checked: true }).waitFor();
});

test('a toast over a dialog can be closed', async () => {
  const page = await gallery.open({ only: ['Toasts'] });
  await button(page, 'Save').click();
  await button(page, 'Confirm').click();
  const toast = page.getByText('Saved', { exact: true });
  await toast.waitFor();
  // The search is narrowed to what lies above the layers, as a dialog can have a Close of its own.
  // arrange leaves this part visible to roles.
  await page.locator('[data-above-layers]').getByRole('button', { name: 'Close' }).click();
  await toast.waitFor({ state: 'detached' });
  expect(await dialog(page, 'Settings').isVisible()).toBe(true);
});

test('messages that stay are read over a dialog, and leave it as it was', async () => {
  const page = await gallery.open({ only: ['MessageLine', 'Dialogs'] });
  for (const table of ['Table 5', 'Table 6']) await button(page, table).click();
  await button(page, 'Ask').click();
  // A hurried finger presses twice.
  await page.getByRole('button', { name: /^Not printed: Order of Table 6.* \+1$/ }).dblclick();
  const messages = dialog(page, 'Messages');
  await messages.getByText('Table 5').waitFor();
  // The older message, of Table 5, stands first and goes; Table 6 must be all that remains.
  await button(page, 'Close').first().click();
  expect(await messages.getByText(/Table/).allTextContents()).toEqual([expect.stringContaining('Table 6')]);
  await page.keyboard.press('Escape');
  await messages.waitFor({ state: 'hidden' });
  expect(await dialog(page, 'Date').isVisible()).toBe(true);
  // The pattern ends at "power.", so it also fails if a count such as +1 still follows when one
  // message is left.
  expect(await page.getByRole('alert').textContent()).toMatch(/Table 6.*power\.$/);
});

test('a finger that is on a button when a message moves the page presses nothing else', async () => {
  const page = await gallery.open({ only: ['MessageLine'], hasTouch: true });
  // Clicks the button as soon as the finger comes down, so the message moves the page before the
  // finger lifts.
  await button(page, 'Table 6').evaluate((order: HTMLElement) => {
    order.addEventListener('pointerdown', () => order.click(), { once: true });
  });
  const { x = 0, y = 0 } = (await button(page, 'Table 6').boundingBox()) ?? {};
  await page.touchscreen.tap(x + 9, y + 9);
  await page.getByRole('alert').getByRole('button').tap();
  await dialog(page, 'Messages').waitFor();
  // Exactly one entry: a press that landed on another button, or counted twice, would have left a
  // second message.
  expect(await dialog(page, 'Messages').getByText(/Table/).allTextContents()).toEqual([
    expect.stringContaining('Table 6'),
  ]);
});

test('a finger that is on the glass already when a dialog comes by itself presses nothing of it', async () => {
  const page = await gallery.open({ only: ['Dialogs'], hasTouch: true });
  await button(page, 'Unasked').click();
  // The dialog is opened once just to learn where Confirm will lie, then closed, so that the tap
  // below can aim at that spot before it exists.
  const { x = 0, y = 0 } = (await button(page, 'Confirm').boundingBox()) ?? {};
  await button(page, 'Confirm').click();
  await dialog(page, 'Card').waitFor({ state: 'hidden' });
  await button(page, 'Unasked').evaluate((element: HTMLElement) => {
    window.addEventListener('pointerdown', () => element.click(), { once: true });
  });
  await page.touchscreen.tap(x + 9, y + 9);
  await dialog(page, 'Card').waitFor();
  // That nothing happens cannot be waited for; the pause gives a wrong press time to close the
  // dialog.
  await page.waitForTimeout(300);
  expect(await dialog(page, 'Card').isVisible()).toBe(true);
});

test.each([
  ['Dialogs', 'Delete'],
  ['Dialogs', 'Long'],
  ['SheetModal', 'Half sheet'],
  ['Drawer', 'Filters'],
  ['DropdownMenu', 'Table'],
  ['Pickers', 'Back at 29.02.2024 10:07'],
])('%s, %s: a screen reader finds nothing serious', async (entry, opener) => {
  const page = await gallery.open({ only: [entry] });
  await button(page, opener).click();
  await page.locator('[data-layer]:not([data-closed])').waitFor();
  // Half faded in, any text is pale.
  await page.evaluate(() => {
    for (const animation of document.getAnimations()) {
      // finish() throws for an animation without an end, so those are left running.
      if (animation.effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY) animation.finish();
    }
  });
  // Runs the library's source in the page, which sets the `axe` that the next step reads from
  // window.
  await page.evaluate(axe.source);
  const { violations } = await page.evaluate(() =>
    // The browser itself lets the keyboard into whatever scrolls.
    (window as unknown as { axe: typeof axe }).axe.run({
      rules: { 'scrollable-region-focusable': { enabled: false } },
    }),
  );
  const serious = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
  // Compares texts instead of a count, so a failure names the rule and the first element that
  // broke it.
  expect(serious.map(({ id, nodes }) => `${id}: ${nodes[0]?.html}`)).toEqual([]);
});
