// How the till's costs grow with the shop: the same work with ten open bills and with a thousand, in a real browser.
import { spawnSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import type { CatalogueFigures, CatalogueSize } from './bench/catalogue';
import type { DisplayFigures, DisplaySize } from './bench/displays';
import { measureFirstScreens } from './bench/firstScreens';
import type { PageFigures } from './bench/page';
import type { PressFigures } from './bench/presses';
import { measurePresses } from './bench/presses';
import type { ShopSize } from './bench/shop';
import { needBrowser } from './browser';
import { servePage } from './servePage';

const SMALL: ShopSize = { bills: 10, products: 100 };
const LARGE: ShopSize = { bills: 1000, products: 20_000 };
const HUGE: ShopSize = { bills: 10_000, products: 20_000 };

const SMALL_CATALOGUE: CatalogueSize = { products: 200, barcodes: 500, rows: 10, discounts: 10 };
const LARGE_CATALOGUE: CatalogueSize = { products: 20_000, barcodes: 50_000, rows: 200, discounts: 100 };

const FEW: DisplaySize = { orders: 10, dishes: 10 };
const MANY: DisplaySize = { orders: 200, dishes: 100 };

const PAGES = ['index.html', 'invoicePage.html', 'displays.html'] as const;

interface Figure {
  name: string;
  /** Milliseconds with the large shop. */
  limit?: number;
  small: number;
  large: number;
}

/** The same work at two sizes. */
interface Table {
  sizes: [small: string, large: string];
  figures: Figure[];
}

/** Isolated from other origins, a page may read the clock to five microseconds. */
const HEADERS = { 'Cross-Origin-Opener-Policy': 'same-origin', 'Cross-Origin-Embedder-Policy': 'require-corp' };

async function servePages(folder: string) {
  await build({
    logLevel: 'warn',
    publicDir: false,
    build: {
      outDir: folder,
      emptyOutDir: true,
      rollupOptions: { input: PAGES.map((page) => `scripts/bench/${page}`) },
    },
  });
  return servePage({ api: 'http://127.0.0.1', folder, headers: HEADERS });
}

type WithPage = <R>(name: (typeof PAGES)[number], work: (page: Page) => Promise<R>) => Promise<R>;

/** Every page gets a browser of its own, and so an empty disk. */
async function withPages<R>(work: (withPage: WithPage) => Promise<R>): Promise<R> {
  const folder = await mkdtemp(join(tmpdir(), 'till-bench-'));
  const served = await servePages(join(folder, 'pages'));
  const withPage: WithPage = async (name, measure) => {
    const browser = await chromium.launchPersistentContext(await mkdtemp(join(folder, 'profile-')), {
      executablePath: needBrowser(),
      chromiumSandbox: process.getuid?.() !== 0,
      viewport: { width: 1600, height: 900 },
    });
    try {
      const page = await browser.newPage();
      page.on('pageerror', (error) => console.error(error));
      await page.goto(`${served.address}scripts/bench/${name}`);
      return await measure(page);
    } finally {
      await browser.close();
    }
  };
  try {
    return await work(withPage);
  } finally {
    await served.stop();
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  }
}

type Measure = <F>(name: string, size: ShopSize | CatalogueSize | DisplaySize) => Promise<F>;

/** Calls what the page offers. */
const measureIn =
  (page: Page): Measure =>
  (name, size) =>
    page.evaluate(
      ([called, given]) =>
        (globalThis as unknown as Record<string, (size: unknown) => unknown>)[called]?.(given) as never,
      [name, size] as const,
    );

const shopOf = ({ bills, products }: ShopSize): string => `${bills} bills, ${products} products`;

type Row<F> = [name: string, key: keyof F, limit?: number];

const compare = <F>(small: F, large: F, rows: Row<F>[]): Figure[] =>
  rows.map(([name, key, limit]) => ({ name, limit, small: Number(small[key]), large: Number(large[key]) }));

async function measureBills(measure: Measure): Promise<Figure[]> {
  await measure('measure', SMALL);
  return compare<PageFigures>(await measure('measure', SMALL), await measure('measure', LARGE), [
    ['a change to a bill', 'edit', 0.5],
    ['adding a row', 'addRow', 1],
    ['keeping it blocks the page for', 'blocked', 2],
    ['it is on the disk after', 'stored', 10],
    ['the state is back after', 'restore'],
  ]);
}

/** A frame of a usual screen is seventeen milliseconds. */
const comparePresses = (small: PressFigures, large: PressFigures): Figure[] =>
  compare(small, large, [
    ['a pressed product is painted in', 'half', 17],
    ['nineteen of twenty in', 'most', 34],
    ["the till's own part of it", 'own', 4],
    ['opening a bill', 'open', 100],
    ['changing the keyboard', 'tab', 100],
  ]);

async function measureCatalogue(measure: Measure): Promise<Table[]> {
  const small = await measure<CatalogueFigures>('measureCatalogue', SMALL_CATALOGUE);
  const large = await measure<CatalogueFigures>('measureCatalogue', LARGE_CATALOGUE);
  const billOf = ({ rows, discounts }: CatalogueSize) => `${rows} rows, ${discounts} discounts`;
  const shopOf = ({ products, barcodes }: CatalogueSize) => `${products} products, ${barcodes} barcodes`;
  return [
    {
      sizes: [billOf(SMALL_CATALOGUE), billOf(LARGE_CATALOGUE)],
      figures: compare(small, large, [
        ['pricing a bill', 'price', 8],
        ['when every discount holds', 'priceAll', 8],
      ]),
    },
    {
      sizes: [shopOf(SMALL_CATALOGUE), shopOf(LARGE_CATALOGUE)],
      figures: compare(small, large, [
        ['finding a thousand barcodes', 'find', 5],
        ['taking in a changed product', 'product', 10],
        ['taking in a new barcode', 'barcode', 2],
        ['taking in all products', 'products'],
        ['taking in all barcodes', 'barcodes'],
      ]),
    },
  ];
}

async function measureOrders(measure: Measure): Promise<Table> {
  const sizeOf = ({ orders, dishes }: DisplaySize) => `${orders} orders, ${dishes} dishes`;
  // What the first drawings after a start cost is another matter.
  await measure('measureDisplays', FEW);
  const small = await measure<DisplayFigures>('measureDisplays', FEW);
  return {
    sizes: [sizeOf(FEW), sizeOf(MANY)],
    figures: compare(small, await measure<DisplayFigures>('measureDisplays', MANY), [
      ['a web order that moves on', 'order', 8],
      ['a dish that moves on', 'dish', 8],
    ]),
  };
}

async function compareFirstScreens(): Promise<Table> {
  const { empty, shops } = await measureFirstScreens([SMALL, LARGE, HUGE]);
  const [small = 0, large = 0, huge = 0] = shops;
  const above = (time: number) => Math.max(0, time - empty);
  return {
    sizes: ['an empty page', 'the first screen'],
    figures: [
      { name: shopOf(SMALL), small: empty, large: small },
      { name: shopOf(LARGE), small: empty, large },
      { name: shopOf(HUGE), small: empty, large: huge },
      { name: 'above the empty page, at most', limit: 330, small: above(small), large: above(Math.max(large, huge)) },
    ],
  };
}

const cell = (text: string | number, width: number): string =>
  (typeof text === 'number' ? text.toFixed(2) : text).padStart(width);

function print({ sizes: [small, large], figures }: Table): void {
  console.log(`\n${' '.repeat(32)}${cell(small, 28)}${cell(large, 32)}${cell('ratio', 8)}${cell('limit', 8)}`);
  for (const { name, small, large, limit } of figures) {
    const mark = limit !== undefined && large > limit ? '  too slow' : '';
    console.log(
      `${name.padEnd(32)}${cell(small, 25)} ms${cell(large, 29)} ms${cell(`x${(large / small).toFixed(1)}`, 8)}${cell(limit === undefined ? '' : String(limit), 8)}${mark}`,
    );
  }
}

spawnSync('npm', ['run', '--silent', 'build'], {
  stdio: ['ignore', 'ignore', 'inherit'],
  shell: process.platform === 'win32',
});
const { bills, catalogue, orders, presses } = await withPages(async (withPage) => {
  const pressesIn = (size: ShopSize, hasGuestDisplay = false) =>
    withPage('invoicePage.html', (page) => measurePresses(page, size, hasGuestDisplay));
  const large = await pressesIn(LARGE);
  return {
    ...(await withPage('index.html', async (page) => ({
      bills: await measureBills(measureIn(page)),
      catalogue: await measureCatalogue(measureIn(page)),
    }))),
    orders: await withPage('displays.html', (page) => measureOrders(measureIn(page))),
    presses: [
      { sizes: [shopOf(SMALL), shopOf(LARGE)], figures: comparePresses(await pressesIn(SMALL), large) },
      {
        sizes: ['no display for the guest', 'a display that listens'],
        figures: comparePresses(large, await pressesIn(LARGE, true)),
      },
    ] satisfies Table[],
  };
});
const firstScreens = await compareFirstScreens();
const sizes: Table['sizes'] = [shopOf(SMALL), shopOf(LARGE)];
for (const table of [{ sizes, figures: bills }, firstScreens, ...presses, orders, ...catalogue]) print(table);
