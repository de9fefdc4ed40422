// Pictures of all components, in each theme at the width of a phone, a tablet and a desktop:
//   npm run gallery                  all of them
//   npm run gallery -- Button Rows   only these
import { openGallery } from './galleryPage';

const FOLDER = 'dist/gallery';
const only = process.argv.slice(3);

const gallery = await openGallery();
try {
  for (const width of [390, 1100, 1600]) {
    for (const theme of ['light', 'pink', 'dark'] as const) {
      const page = await gallery.open({ theme, width, only });
      const height = await page.locator('main').evaluate((main) => main.scrollHeight);
      await page.setViewportSize({ width, height });
      const path = `${FOLDER}/${theme}-${width}.png`;
      await page.screenshot({ path });
      await page.close();
      console.log(path);
    }
  }
} finally {
  await gallery.close();
}
