/*
 * Plays finger drags on tabs, a sheet and a toast in a real browser, and checks that short ones
 * spring back while long ones take effect. Touches go through the DevTools protocol, so the
 * components get the events that a touchscreen would cause. All tests share one gallery, opened
 * before the first and closed after the last.
 */
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Gallery } from '../../../scripts/galleryPage';
import { openGallery } from '../../../scripts/galleryPage';

vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

let gallery: Gallery;
beforeAll(async () => {
  gallery = await openGallery();
});
afterEach(() => gallery.leave());
afterAll(() => gallery?.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** One finger on the text, moved by so many pixels and lifted. */
async function drag(page: Page, text: string, by: { x?: number; y?: number }): Promise<void> {
  const touch = await page.context().newCDPSession(page);
  const box = await page.getByText(text, { exact: true }).boundingBox();
  const start = { x: (box?.x ?? 0) + 5, y: (box?.y ?? 0) + 5 };
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [start] });
  // The way is cut in quarters, so that handlers see a movement and not a jump: 200 pixels pass
  // through 50, 100 and 150.
  for (const share of [0.25, 0.5, 0.75, 1]) {
    const point = { x: start.x + (by.x ?? 0) * share, y: start.y + (by.y ?? 0) * share };
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [point] });
  }
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('a finger pushes the scene of a tab aside, and nothing hidden can be reached', async () => {
  const page = await gallery.open({ only: ['Tabs'], width: 390, hasTouch: true });
  const tab = (name: string) => page.getByRole('tab', { name, selected: true });
  // Neither a short push to the left nor a long one to the right may change the tab; 200 pixels to
  // the left do.
  await drag(page, 'Scene of Open', { x: -30 });
  await drag(page, 'Scene of Open', { x: 200 });
  expect(await tab('Open').isVisible()).toBe(true);
  await drag(page, 'Scene of Open', { x: -200 });
  await tab('Closed').waitFor();
  // The field belongs to the scene that was pushed away. Focus is asked for directly, and BODY
  // shows that the browser refused it.
  await page.getByRole('textbox', { name: 'Search in Open' }).evaluate((field) => field.focus());
  expect(await page.evaluate(() => document.activeElement?.tagName)).toBe('BODY');
});

test('a sheet dragged far enough down closes, and grows when it is dragged up', async () => {
  const page = await gallery.open({ only: ['SheetModal'], width: 390, hasTouch: true });
  const sheet = page.getByRole('dialog', { name: 'Order' });
  // Measured from the top of the header to the lower edge of the window, so it shrinks as the
  // sheet slides down.
  const heightOfSheet = () =>
    sheet.locator('header').evaluate((header) => innerHeight - header.getBoundingClientRect().y);
  // A sheet that is still on its way is not where the finger aims.
  const rests = (height: number) => expect.poll(heightOfSheet).toBe(height);
  await button(page, 'Half sheet').click();
  await rests(450);
  // From rest at 450, 40 pixels down are too few and the sheet returns; 200 up bring it to 900.
  await drag(page, 'Order', { y: 40 });
  await rests(450);
  await drag(page, 'Order', { y: -200 });
  await rests(900);
  await drag(page, 'Order', { y: 200 });
  await drag(page, 'Order', { y: 200 });
  await sheet.waitFor({ state: 'hidden' });
});

test('a toast thrown to the side is gone', async () => {
  const page = await gallery.open({ only: ['Toasts'], width: 390, hasTouch: true });
  await button(page, 'Save').click();
  await button(page, 'Confirm').click();
  await drag(page, 'Saved', { x: 30 });
  expect(await page.getByText('Saved', { exact: true }).isVisible()).toBe(true);
  await drag(page, 'Saved', { x: 120 });
  // Waits for the toast to leave the document, not just the view.
  await page.getByText('Saved', { exact: true }).waitFor({ state: 'detached' });
});
