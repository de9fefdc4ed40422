/*
 * Checks in a separate Node process that a print stuck in a native call neither holds up the next
 * one nor keeps the process alive. The test writes the hanging script, bundles a small host around
 * `SpoolerPrinters`, runs it and reads what it says until it closes.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { text } from 'node:stream/consumers';
import { build } from 'esbuild';
import { afterEach, expect, it } from 'vitest';

const folder = mkdtempSync(path.join(tmpdir(), 'spooler-'));
afterEach(() => rmSync(folder, { recursive: true }));

/** As the spooler's functions do when a printer elsewhere is off. */
const HANGS = `
  import { createRequire } from 'node:module';
  const koffi = createRequire(${JSON.stringify(path.resolve('package.json'))})('koffi');
  koffi.load(null).func('uint32_t sleep(uint32_t seconds)')(30);
`;

/**
 * The first print is left hanging, and the second, 300 ms later, must be refused. The exit waits
 * for the write callback, so the message isn't lost in the pipe.
 */
const HOST = `
  import { SpoolerPrinters } from './desktop/devices/printers/spooler/spoolerPrinters';
  const printers = new SpoolerPrinters('win32', new URL('./hangs.mjs', import.meta.url));
  const print = () => printers.print({ deviceInfo: ' Receipts ' }, new Uint8Array(9));
  void print();
  setTimeout(() => print().catch(({ message }) => process.stdout.write(message, () => process.exit())), 300);
`;

// The hanging script calls the C function `sleep`, which Windows doesn't have.
it.skipIf(process.platform === 'win32')(
  'neither waits for a queue that hangs, nor keeps the till from ending',
  async () => {
    writeFileSync(path.join(folder, 'hangs.mjs'), HANGS);
    await build({
      stdin: { contents: HOST, resolveDir: process.cwd() },
      outfile: path.join(folder, 'host.mjs'),
      bundle: true,
      platform: 'node',
      format: 'esm',
    });
    const start = Date.now();
    const host = spawn(process.execPath, [path.join(folder, 'host.mjs')], { stdio: ['ignore', 'pipe', 'inherit'] });
    const [said] = await Promise.all([text(host.stdout), once(host, 'close')]);
    expect(said).toBe('drvPrinter: "Receipts" is still busy with another receipt');
    // The native call sleeps for 30 seconds, so ending within 10 shows that nobody waited for it.
    expect(Date.now() - start).toBeLessThan(10_000);
  },
);
