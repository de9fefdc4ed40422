/*
 * Builds the gallery into a temporary folder, serves it and opens it in a browser, in the look
 * that the caller asks for. Pages are kept and handed out again once the caller has left them, so
 * nobody may go on using a page after `leave`. `close` ends the browser and the server and removes
 * the folder.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import { findBrowser } from '../desktop/shell/chromium/findBrowser';
import { servePage } from './servePage';

const ENTRY = 'src/components/gallery/index.html';

interface Look {
  theme?: 'light' | 'pink' | 'dark';
  width?: number;
  /** Names of entries; all of them when there are none. */
  only?: string[];
  hasTouch?: boolean;
}

export interface Gallery {
  open: (look?: Look) => Promise<Page>;
  /** Leaves all open pages to whoever opens one next: that is three times as quick as a new one. */
  leave: () => void;
  close: () => Promise<void>;
}

/** The page with all components in a browser of its own. */
export async function openGallery(): Promise<Gallery> {
  const folder = await mkdtemp(join(tmpdir(), 'till-gallery-'));
  await build({ logLevel: 'error', build: { outDir: folder, emptyOutDir: true, rolldownOptions: { input: ENTRY } } });
  const served = await servePage({ api: 'http://127.0.0.1', folder });
  const browser: Browser = await chromium.launch({ executablePath: process.env.TILL_BROWSER || findBrowser() });
  const opened: { page: Page; hasTouch: boolean; isFree: boolean }[] = [];

  async function takePage(hasTouch: boolean): Promise<Page> {
    // Touch is settled when a page is made, so only a page with the same setting will do. Nothing
    // is awaited between finding a page and marking it as taken: calls at the same time never get
    // the same one.
    const left = opened.find((each) => each.isFree && each.hasTouch === hasTouch);
    if (left) {
      left.isFree = false;
      return left.page;
    }
    const page = await browser.newPage({ hasTouch });
    opened.push({ page, hasTouch, isFree: false });
    return page;
  }

  return {
    async open({ theme = 'light', width = 1600, only = [], hasTouch = false } = {}) {
      const page = await takePage(hasTouch);
      // A page used before may still have the size its last user gave it.
      await page.setViewportSize({ width, height: 900 });
      const query = new URLSearchParams({ theme, ...(only.length > 0 && { only: only.join() }) });
      await page.goto(`${served.address}${ENTRY}?${query}`);
      await page.waitForSelector('[data-entry]');
      // Text drawn before its fonts are there would have other shapes and widths.
      await page.evaluate(() => document.fonts.ready);
      return page;
    },
    leave() {
      for (const each of opened) each.isFree = true;
    },
    async close() {
      await browser.close();
      await served.stop();
      await rm(folder, { recursive: true });
    },
  };
}
