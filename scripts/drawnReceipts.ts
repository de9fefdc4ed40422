// Arabic receipts as a printer draws them, read by programs that know nothing of them: node scripts/run.mjs drawnReceipts
import { strict as assert } from 'node:assert';
import { spawnSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from 'esbuild';
import { chromium } from 'playwright-core';
import { PNG } from 'pngjs';
import type { Raster } from '../desktop/devices/printers/raster';
import { rasterOf } from '../desktop/devices/printers/raster';
import type { ReceiptPicture } from '../src/features/printing/picture/renderReceipt';
import { needBrowser } from './browser';

const folder = resolve('.data', 'drawn');
/**
 * 20 characters of address and 58 times 10 more make a link of 600, so the QR code is a dense one.
 */
const link = `https://pay.example/${'a1b2c3d4e5'.repeat(58)}`;

/**
 * Gives what the program writes to its standard output. Only a program that can't be started
 * throws; one that runs and finds nothing gives its output as it is, and the assertions below fail
 * on that.
 */
function read(program: string, ...args: string[]): string {
  const { stdout, error } = spawnSync(program, args, { encoding: 'utf8' });
  if (error) throw new Error('This needs the Debian packages zbar-tools and tesseract-ocr.');
  return stdout;
}

/** Paper is wider than what stands on it. */
const MARGIN = 20;

/** The dots turned back into a picture. */
function save({ width, height, dots }: Raster, name: string): string {
  const png = new PNG({ width: width + 2 * MARGIN, height: height + 2 * MARGIN });
  // White and opaque everywhere. Black dots overwrite three of a pixel's four bytes, so its
  // opacity stays 255.
  png.data.fill(255);
  for (let at = 0; at < width * height; at += 1) {
    const [x, y] = [at % width, Math.floor(at / width)];
    // Each row starts on a new byte, with its leftmost dot in the highest bit: x = 10 is in the
    // row's second byte, under the mask 0x80 >> 2 = 0x20.
    const isBlack = (dots[y * Math.ceil(width / 8) + (x >> 3)] ?? 0) & (0x80 >> (x % 8));
    if (isBlack)
      png.data.fill(0, ((y + MARGIN) * png.width + x + MARGIN) * 4, ((y + MARGIN) * png.width + x + MARGIN) * 4 + 3);
  }
  const file = join(folder, `${name}.png`);
  writeFileSync(file, PNG.sync.write(png));
  return file;
}

/**
 * From 24.13 and 96.52 up to 9652.00, all different, so a line that is lost, doubled or out of
 * place shows.
 */
const sums = Array.from({ length: 20 }, (_, at) => ((at + 1) ** 2 * 24.13).toFixed(2));
const receipts: Record<string, string[]> = {
  sums: ['{Font}', ...sums.flatMap((sum) => ['{<86}', 'سمك مشوي مع الأرز والخضار', '{>14}', sum, '{LF}'])],
  codes: ['{Font}', `QR_PRINT_${link}`, 'BARCODE_PRINT_TILL-1000001'],
};

mkdirSync(folder, { recursive: true });
/**
 * A plain script tag takes no module: the bundle leaves its exports in the global `drawing`, which
 * the calls below use, and `import.meta.env` becomes an empty object.
 */
const { outputFiles } = await build({
  entryPoints: ['src/features/printing/picture/renderReceipt.ts'],
  bundle: true,
  write: false,
  format: 'iife',
  globalName: 'drawing',
  define: { 'import.meta.env': '{}' },
  logLevel: 'error',
});
const browser = await chromium.launch({ executablePath: needBrowser(), args: ['--no-sandbox'] });
try {
  const page = await browser.newPage();
  await page.addScriptTag({ content: outputFiles[0]?.text });
  const files: Record<string, string> = {};
  for (const [name, receipt] of Object.entries(receipts)) {
    const ask = `drawing.renderReceiptOnCanvas(${JSON.stringify(receipt)})`;
    const { data, width, height } = await page.evaluate<ReceiptPicture>(ask);
    const raster = await rasterOf({ imageBase64: data, width, height }, { scalePicture: async () => null });
    files[name] = save(raster, name);
  }
  const found = read('zbarimg', '--quiet', '--raw', files.codes ?? '')
    .trim()
    .split('\n');
  // Sorted, because the order of finding doesn't matter; capitals come before small letters, so
  // the barcode precedes the link.
  assert.deepEqual(found.sort(), ['TILL-1000001', link]);
  // Only an amount at the end of a line counts, whatever was made of the Arabic before it.
  const digits = read('tesseract', files.sums ?? '', '-', '--psm', '6').match(/\d+\.\d\d(?=\s*$)/gm);
  assert.deepEqual(digits, sums);
  console.log(`Both codes and all ${sums.length} sums were read. The pictures are in ${folder}.`);
} finally {
  await browser.close();
}
