import { mkdir, mkdtemp, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { measureStarts } from '../../desktop/testing/measureStart';
import { median } from './median';
import type { ShopSize } from './shop';

const STARTS = 7;

/**
 * From `node` to the first screen, with shops of these sizes on the disk, and to a page without anything on it. They take
 * turns, so that each meets the machine as the others do.
 */
export async function measureFirstScreens(sizes: readonly ShopSize[]): Promise<{ empty: number; shops: number[] }> {
  const folder = await mkdtemp(join(tmpdir(), 'till-bench-'));
  const [filling, empty] = [join(folder, 'filling'), join(folder, 'empty')];
  try {
    await build({
      logLevel: 'warn',
      publicDir: false,
      build: { outDir: filling, emptyOutDir: true, rollupOptions: { input: 'scripts/bench/fill.html' } },
    });
    await rename(join(filling, 'scripts/bench/fill.html'), join(filling, 'index.html'));
    await mkdir(empty);
    await writeFile(join(empty, 'index.html'), '<!doctype html><html><head></head><body></body></html>');
    const tills = sizes.map((_, at) => join(folder, `till-${at}`));
    for (const [at, userData] of tills.entries()) {
      await measureStarts({ userData, page: filling, starts: 1, given: { shopSize: sizes[at] } });
    }
    const runs = [{ userData: join(folder, 'till-empty'), page: empty }, ...tills.map((userData) => ({ userData }))];
    const times = runs.map((): number[] => []);
    for (let round = 0; round <= STARTS; round += 1) {
      for (const [at, run] of runs.entries()) {
        const [time = 0] = await measureStarts({ ...run, starts: 1 });
        // The first start on a new folder makes the browser's profile too.
        if (round > 0) times[at]?.push(time);
      }
    }
    const [base = 0, ...shops] = times.map(median);
    return { empty: base, shops };
  } finally {
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  }
}
