/*
 * Checks `needBrowser` with a `PATH` that holds one temporary folder, so the tools it can start by
 * name are the shell scripts that the test writes there. Nothing is really installed.
 */
import { chmodSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { needBrowser } from './browser';

let bin: string;

const addTool = (name: string, script: string) => {
  writeFileSync(join(bin, name), `#!/bin/sh\n${script}\n`);
  chmodSync(join(bin, name), 0o755);
};

beforeEach(() => {
  bin = mkdtempSync(join(tmpdir(), 'bin-'));
  vi.stubEnv('PATH', bin);
  vi.stubEnv('TILL_BROWSER', '');
  vi.spyOn(console, 'log').mockImplementation(() => {});
});

afterEach(() => {
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
  rmSync(bin, { recursive: true });
});

it.runIf(process.platform === 'linux')('installs a browser with the tool that the system has, and only once', () => {
  expect(() => needBrowser()).toThrow(/Install Chromium, Chrome or Edge/);
  // Runs its arguments as a command, so the test needs no root.
  addTool('sudo', '"$@"');
  // Logs its first argument and, on `install`, makes the file that `findBrowser` then finds.
  // `echo` is built into the shell, so the bare `PATH` is enough.
  addTool('apt-get', `echo "$1" >> ${bin}/log; if [ "$1" = install ]; then echo > ${bin}/chromium; fi`);
  expect(needBrowser()).toBe(join(bin, 'chromium'));
  expect(needBrowser()).toBe(join(bin, 'chromium'));
  expect(readFileSync(join(bin, 'log'), 'utf8').split('\n')).toEqual(['--version', 'update', 'install', '']);
});
