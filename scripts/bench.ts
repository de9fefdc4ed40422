// How the till's costs grow with the shop: the same work with ten open bills and with a thousand, in a real browser.
import { spawnSync } from 'node:child_process';
import { mkdtemp, readFile, rename, rm } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import { measureStarts } from '../desktop/testing/measureStart';
import type { PageFigures } from './bench/page';
import type { ShopSize } from './bench/shop';
import { needBrowser } from './browser';

const SMALL: ShopSize = { bills: 10, products: 100 };
const LARGE: ShopSize = { bills: 1000, products: 20_000 };

interface Figure {
  name: string;
  /** Milliseconds with the large shop. */
  limit?: number;
  small: number;
  large: number;
}

/** Isolated from other origins, a page may read the clock to five microseconds. */
const HEADERS = { 'Cross-Origin-Opener-Policy': 'same-origin', 'Cross-Origin-Embedder-Policy': 'require-corp' };

async function servePage(folder: string) {
  await build({
    logLevel: 'warn',
    publicDir: false,
    build: { outDir: folder, emptyOutDir: true, rollupOptions: { input: 'scripts/bench/index.html' } },
  });
  const server = createServer(async (request, response) => {
    const path = request.url ?? '';
    const file = await readFile(join(folder, path)).catch(() => null);
    const type = path.endsWith('.html') ? 'text/html' : 'text/javascript';
    response.writeHead(file ? 200 : 404, { ...HEADERS, 'Content-Type': type }).end(file);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  return { address: `http://127.0.0.1:${port}/scripts/bench/index.html`, stop: () => server.close() };
}

async function measurePage(): Promise<Figure[]> {
  const folder = await mkdtemp(join(tmpdir(), 'till-bench-'));
  const served = await servePage(join(folder, 'page'));
  const browser = await chromium.launchPersistentContext(join(folder, 'profile'), {
    executablePath: needBrowser(),
    chromiumSandbox: process.getuid?.() !== 0,
  });
  try {
    const page = await browser.newPage();
    page.on('pageerror', (error) => console.error(error));
    await page.goto(served.address);
    const measure = (size: ShopSize): Promise<PageFigures> =>
      page.evaluate(
        (given) => (globalThis as unknown as { measure(size: unknown): Promise<PageFigures> }).measure(given),
        size,
      );
    await measure(SMALL);
    const small = await measure(SMALL);
    const large = await measure(LARGE);
    const figure = (name: string, key: keyof PageFigures, limit?: number): Figure => ({
      name,
      limit,
      small: small[key],
      large: large[key],
    });
    return [
      figure('a change to a bill', 'edit', 0.5),
      figure('adding a row', 'addRow', 1),
      figure('keeping it blocks the page for', 'blocked', 2),
      figure('it is on the disk after', 'stored', 10),
      figure('the state is back after', 'restore'),
    ];
  } finally {
    await browser.close();
    served.stop();
    await rm(folder, { recursive: true, force: true });
  }
}

/** From `node` to the first screen, the shop restored from the disk. */
async function measureStart(size: ShopSize): Promise<number> {
  const folder = await mkdtemp(join(tmpdir(), 'till-bench-'));
  const [page, userData] = [join(folder, 'page'), join(folder, 'till')];
  try {
    await build({
      logLevel: 'warn',
      publicDir: false,
      build: { outDir: page, emptyOutDir: true, rollupOptions: { input: 'scripts/bench/fill.html' } },
    });
    await rename(join(page, 'scripts/bench/fill.html'), join(page, 'index.html'));
    await measureStarts({ userData, page, starts: 1, given: { shopSize: size } });
    const times = await measureStarts({ userData, starts: 5 });
    return times.sort((a, b) => a - b)[2] ?? 0;
  } finally {
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  }
}

const cell = (text: string | number, width: number): string =>
  (typeof text === 'number' ? text.toFixed(2) : text).padStart(width);

function print(figures: readonly Figure[]): void {
  const title = ({ bills, products }: ShopSize) => `${bills} bills, ${products} products`;
  console.log(
    `${' '.repeat(32)}${cell(title(SMALL), 24)}${cell(title(LARGE), 28)}${cell('ratio', 8)}${cell('limit', 8)}`,
  );
  for (const { name, small, large, limit } of figures) {
    const mark = limit !== undefined && large > limit ? '  too slow' : '';
    console.log(
      `${name.padEnd(32)}${cell(small, 21)} ms${cell(large, 25)} ms${cell(`x${(large / small).toFixed(1)}`, 8)}${cell(limit === undefined ? '' : String(limit), 8)}${mark}`,
    );
  }
}

spawnSync('npm', ['run', '--silent', 'build'], {
  stdio: ['ignore', 'ignore', 'inherit'],
  shell: process.platform === 'win32',
});
const start = { name: 'the first screen stands after', limit: 1500 };
print([...(await measurePage()), { ...start, small: await measureStart(SMALL), large: await measureStart(LARGE) }]);
