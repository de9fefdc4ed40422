import type { Page } from 'playwright-core';
import type { InvoicePageHandle, Press } from './invoicePage';
import type { ShopSize } from './shop';

declare const invoicePage: InvoicePageHandle;

/** In milliseconds. */
export interface PressFigures {
  /** Half of the products pressed are on the bill after this time, and nineteen of twenty after that one. */
  half: number;
  most: number;
  own: number;
  open: number;
  tab: number;
}

const PRESSES = 200;
/** How long a finger rests on the screen, in milliseconds. */
const FINGER_DOWN = 60;
/** As many products as a waiter adds before the next table. */
const PER_BILL = 20;

const at = (share: number, values: number[]): number =>
  [...values].sort((a, b) => a - b)[Math.min(values.length - 1, Math.floor(values.length * share))] ?? 0;

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** Presses products as a waiter does, with a real pointer, on one bill after the other. */
async function pressProducts(page: Page, bills: number): Promise<{ presses: Press[]; opens: number[] }> {
  const buttons = page.locator('[data-testid^="productButton-"]:visible');
  const places = await buttons.evaluateAll((found) =>
    found.slice(0, 15).map((button) => {
      const { x, y, width, height } = button.getBoundingClientRect();
      return { x: x + width / 2, y: y + height / 2 };
    }),
  );
  const opens: number[] = [];
  for (let press = 0; press < PRESSES; press += 1) {
    if (press % PER_BILL === 0) {
      opens.push(await page.evaluate((bill) => invoicePage.open(bill), 1 + ((press / PER_BILL) % (bills - 1))));
      await pause(100);
    }
    const place = places[press % places.length] ?? { x: 0, y: 0 };
    await page.mouse.click(place.x, place.y, { delay: FINGER_DOWN });
    // The next press may come at any moment between two frames.
    await pause(40 + ((press * 7) % 17));
  }
  return { presses: await page.evaluate(() => invoicePage.takePresses()), opens };
}

async function pressTabs(page: Page): Promise<Press[]> {
  for (let round = 0; round < 4; round += 1) {
    for (const keyboard of [2, 3, 1]) {
      await page.getByRole('tab', { name: `Keyboard ${keyboard}` }).click();
      await pause(300);
    }
  }
  return page.evaluate(() => invoicePage.takePresses());
}

/** How quickly the bill's page answers in a shop of that size. */
export async function measurePresses(page: Page, size: ShopSize, hasGuestDisplay = false): Promise<PressFigures> {
  await page.evaluate((shop) => invoicePage.start(shop), size);
  await page.locator('[data-testid^="productButton-"]').first().waitFor();
  if (hasGuestDisplay) await page.evaluate(() => invoicePage.showGuest());
  // A till runs all day; what the first presses after a start cost is another matter.
  await pressProducts(page, size.bills);
  const before = await page.evaluate(() => invoicePage.rows());
  await page.locator('[data-testid^="productButton-"]:visible').first().click();
  await pause(200);
  if ((await page.evaluate(() => invoicePage.rows())) <= before) throw new Error('A press adds no row');
  await page.evaluate(() => invoicePage.takePresses());
  const { presses, opens } = await pressProducts(page, size.bills);
  const tabs = await pressTabs(page);
  const paints = presses.map(({ paint }) => paint);
  return {
    half: at(0.5, paints),
    most: at(0.95, paints),
    own: at(
      0.5,
      presses.map(({ own }) => own),
    ),
    open: at(0.5, opens),
    tab: at(
      0.5,
      tabs.map(({ paint }) => paint),
    ),
  };
}
