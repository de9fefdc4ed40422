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
  close: () => Promise<void>;
}

/** The page with all components in a browser of its own. */
export async function openGallery(): Promise<Gallery> {
  const folder = await mkdtemp(join(tmpdir(), 'till-gallery-'));
  await build({ logLevel: 'error', build: { outDir: folder, emptyOutDir: true, rolldownOptions: { input: ENTRY } } });
  const served = await servePage({ api: 'http://127.0.0.1', folder });
  const browser: Browser = await chromium.launch({ executablePath: process.env.TILL_BROWSER || findBrowser() });
  return {
    async open({ theme = 'light', width = 1600, only = [], hasTouch = false } = {}) {
      const page = await browser.newPage({ viewport: { width, height: 900 }, hasTouch });
      const query = new URLSearchParams({ theme, ...(only.length > 0 && { only: only.join() }) });
      await page.goto(`${served.address}${ENTRY}?${query}`);
      await page.waitForSelector('[data-entry]');
      await page.evaluate(() => document.fonts.ready);
      return page;
    },
    async close() {
      await browser.close();
      await served.stop();
      await rm(folder, { recursive: true });
    },
  };
}
