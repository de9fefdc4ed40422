import type { ChildProcess } from 'node:child_process';
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

/** The host as it is shipped, with a page that does what tests tell it. */
export function buildTestHost(): { program: string; remove(): void } {
  const folder = mkdtempSync(path.join(tmpdir(), 'till-'));
  execFileSync(process.execPath, ['desktop/build.mjs', folder], { stdio: 'inherit' });
  cpSync('desktop/testing/page', path.join(folder, 'page'), { recursive: true });
  return {
    program: path.join(folder, 'host', 'main.mjs'),
    remove: () => rmSync(folder, { recursive: true, force: true, maxRetries: 5 }),
  };
}

export interface RunningHost {
  process: ChildProcess;
  /** What it has written so far. */
  output(): string;
  ended: Promise<number | null>;
}

export function runHost(program: string, environment: Record<string, string>, args: string[] = []): RunningHost {
  const child = spawn(process.execPath, [program, ...args], {
    env: { ...process.env, ...environment },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (part) => (output += part));
  return { process: child, output: () => output, ended: once(child, 'exit').then(([code]) => code) };
}
