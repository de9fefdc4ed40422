// Pictures of all components, in each theme at the width of a phone, a tablet and a desktop:
//   npm run gallery                  all of them
//   npm run gallery -- Button Badge  only these
import { mkdir } from 'node:fs/promises';
import { chromium } from 'playwright-core';
import { createServer } from 'vite';

const folder = 'dist/gallery';
const only = process.argv.slice(2);

const server = await createServer({ server: { port: 0, host: '127.0.0.1' }, logLevel: 'error' });
await server.listen();
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
await mkdir(folder, { recursive: true });

async function picture(theme, width) {
  const page = await browser.newPage({ viewport: { width, height: 900 } });
  const query = new URLSearchParams({ theme, ...(only.length && { only: only.join() }) });
  await page.goto(`http://127.0.0.1:${server.config.server.port}/src/components/gallery/index.html?${query}`);
  await page.waitForSelector('[data-entry]');
  await page.evaluate(() => document.fonts.ready);
  const height = await page.evaluate(() => document.querySelector('main').scrollHeight);
  await page.setViewportSize({ width, height });
  const path = `${folder}/${theme}-${width}.png`;
  await page.screenshot({ path });
  await page.close();
  return path;
}

for (const width of [390, 1100, 1600]) {
  const paths = await Promise.all(['light', 'pink', 'dark'].map((theme) => picture(theme, width)));
  console.log(paths.join('\n'));
}
await browser.close();
await server.close();
