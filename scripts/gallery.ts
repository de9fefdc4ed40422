// A picture of each component, in each theme at the width of a phone, a tablet and a desktop:
//   npm run gallery                  all of them
//   npm run gallery -- Button Rows   only these
import { openGallery } from './galleryPage';

const FOLDER = 'dist/gallery';
const only = process.argv.slice(3);

const gallery = await openGallery();

async function picture(theme: 'light' | 'pink' | 'dark', width: number): Promise<void> {
  const page = await gallery.open({ theme, width, only });
  const height = await page.locator('main').evaluate((main) => main.scrollHeight);
  await page.setViewportSize({ width, height });
  for (const entry of await page.locator('[data-entry]').all()) {
    const name = await entry.getAttribute('data-entry');
    await entry.screenshot({ path: `${FOLDER}/${name}-${theme}-${width}.png` });
  }
}

try {
  for (const width of [390, 1100, 1600]) {
    await Promise.all([picture('light', width), picture('pink', width), picture('dark', width)]);
    gallery.leave();
  }
  console.log(`The pictures are in ${FOLDER}`);
} finally {
  await gallery.close();
}
