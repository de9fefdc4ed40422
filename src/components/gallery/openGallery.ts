/*
 * Builds the gallery with Vite into a temporary folder and shows it in Chromium without a web
 * server. Each page has its requests to a made-up origin answered from that folder. The caller may
 * show any number of pages, which share one browser context, and must call close at the end to
 * stop the browser and remove the files.
 */
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import react from '@vitejs/plugin-react';
import type { Page } from 'playwright-core';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import { findBrowser } from '../../../desktop/shell/chromium/findBrowser';

const ORIGIN = 'https://gallery.test';
const TYPES: Record<string, string> = { html: 'text/html', js: 'text/javascript', css: 'text/css' };

export interface GalleryBrowser {
  /** Shows the entries of these names alone. */
  show(entries: string, settings?: { width?: number; theme?: string }): Promise<Page>;
  close(): Promise<void>;
}

async function buildGallery(): Promise<string> {
  // A folder of its own for each call, so that runs side by side don't overwrite each other's
  // build.
  const folder = await mkdtemp(join(tmpdir(), 'gallery-'));
  await build({
    configFile: false,
    root: import.meta.dirname,
    plugins: [react()],
    resolve: { tsconfigPaths: true },
    logLevel: 'error',
    build: { outDir: folder, minify: false, reportCompressedSize: false, target: 'esnext', chunkSizeWarningLimit: 1e6 },
  });
  return folder;
}

/** The gallery in a real browser, for what only a browser can tell: where the focus goes, what a press reaches. */
export async function openGallery(): Promise<GalleryBrowser> {
  const folder = await buildGallery();
  const browser = await chromium.launch({ executablePath: process.env.TILL_BROWSER || findBrowser() });
  const context = await browser.newContext({ hasTouch: true, reducedMotion: 'reduce' });
  return {
    async show(entries, { width = 1300, theme = 'light' } = {}) {
      const page = await context.newPage();
      await page.setViewportSize({ width, height: 800 });
      // The route must stand before goto, or the first request would go out to the network. A file
      // that can't be read becomes a 404 instead of an error in the handler.
      await page.route(`${ORIGIN}/**`, async (route) => {
        const path = new URL(route.request().url()).pathname;
        const body = await readFile(join(folder, path)).catch(() => null);
        const contentType = TYPES[path.split('.').at(-1) ?? ''] ?? 'application/octet-stream';
        await (body ? route.fulfill({ body, contentType }) : route.fulfill({ status: 404 }));
      });
      await page.goto(`${ORIGIN}/index.html?${new URLSearchParams({ only: entries, theme })}`);
      return page;
    },
    async close() {
      // The browser goes first, since an open page may still ask for files from the folder.
      await browser.close();
      await rm(folder, { recursive: true });
    },
  };
}
