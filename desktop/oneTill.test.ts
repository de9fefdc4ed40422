import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm, stat } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { openUserData } from './folders';
import { claimTill } from './oneTill';

let userData: string;
beforeEach(async () => {
  userData = await mkdtemp(path.join(tmpdir(), 'till-one-'));
});
afterEach(() => rm(userData, { recursive: true }));

it('lets one till run and tells it of every other start', async () => {
  const again = vi.fn();
  const release = await claimTill(userData, [], again);
  expect(await claimTill(userData, ['vornex://bill/5'], vi.fn())).toBeNull();
  await vi.waitFor(() => expect(again).toHaveBeenCalledExactlyOnceWith(['vornex://bill/5']));
  release?.();
  const next = await claimTill(userData, [], vi.fn());
  expect(next).not.toBeNull();
  next?.();
});

it('takes the place of a till that was killed', async () => {
  const script = `require('net').createServer().listen(${JSON.stringify(path.join(userData, 'till.sock'))}, () => console.log())`;
  const killed = spawn(process.execPath, ['-e', script]);
  await once(killed.stdout, 'data');
  killed.kill('SIGKILL');
  await once(killed, 'exit');
  const release = await claimTill(userData, [], vi.fn());
  expect(release).not.toBeNull();
  release?.();
});

it('closes the user-data folder to everybody else', async () => {
  const folder = await openUserData(path.join(userData, 'new', 'data'));
  expect((await stat(folder)).mode & 0o777).toBe(0o700);
});
