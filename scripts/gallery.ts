// A picture of each component, in each theme at the width of a phone, a tablet and a desktop, its last control focused,
// and one of each dialog, sheet, drawer, menu and picker that its buttons open:
//   npm run gallery                  all of them
//   npm run gallery -- Button Rows   only these
import type { Page } from 'playwright-core';
import { openGallery } from './galleryPage';

const FOLDER = 'dist/gallery';
const THEMES = ['light', 'pink', 'dark'] as const;
const OPENERS = '[aria-haspopup]:enabled';
const only = process.argv.slice(3);

const gallery = await openGallery();

/** The same in each theme, at the same time. */
async function inEachTheme(width: number, names: string[], draw: (page: Page, look: string) => Promise<void>) {
  const pages = THEMES.map(async (theme) => {
    await draw(await gallery.open({ theme, width, only: names }), `${theme}-${width}`);
  });
  await Promise.all(pages);
  gallery.leave();
}

/** How many things each component can open. */
const opened = new Map<string, number>();

async function drawComponents(page: Page, look: string): Promise<void> {
  const height = await page.locator('main').evaluate((main) => main.scrollHeight);
  await page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height });
  // Only whoever has used the keyboard sees where the focus is.
  await page.keyboard.press('Tab');
  for (const entry of await page.locator('[data-entry]').all()) {
    const name = (await entry.getAttribute('data-entry')) ?? '';
    const controls = entry.locator('button:enabled, input:enabled');
    if ((await controls.count()) > 0) await controls.last().focus();
    await entry.screenshot({ path: `${FOLDER}/${name}-${look}.png` });
    opened.set(name, await entry.locator(OPENERS).count());
  }
}

try {
  for (const width of [390, 1100, 1600]) {
    await inEachTheme(width, only, drawComponents);
    for (const [name, count] of opened) {
      for (let index = 0; index < count; index += 1) {
        await inEachTheme(width, [name], async (page, look) => {
          await page.locator(OPENERS).nth(index).click();
          await page.screenshot({ path: `${FOLDER}/${name}-open${index + 1}-${look}.png`, animations: 'disabled' });
        });
      }
    }
  }
  console.log(`The pictures are in ${FOLDER}`);
} finally {
  await gallery.close();
}
