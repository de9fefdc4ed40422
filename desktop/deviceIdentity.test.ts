import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { RequestTable } from './bridge/requestTable';
import { answerDeviceIdentity } from './deviceIdentity';

let userData: string;
let table: RequestTable;
const readMachine = vi.fn(async () => 'system-id');
const ask = (createIfMissing?: boolean) => table.answer('device:getMachineId', [createIfMissing], { send: () => {} });

beforeEach(async () => {
  userData = await mkdtemp(path.join(tmpdir(), 'till-identity-'));
  table = new RequestTable();
  answerDeviceIdentity(table, userData, readMachine);
});
afterEach(() => rm(userData, { recursive: true }));

it('goes by the system’s name until it gets one of its own, and keeps that', async () => {
  expect([await ask(), await ask(false)]).toEqual(['system-id', 'system-id']);
  expect(await readdir(userData)).toEqual([]);
  const [first, second] = await Promise.all([ask(true), ask(true)]);
  expect(first).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
  expect([second, await ask()]).toEqual([first, first]);
  const text = await readFile(path.join(userData, 'pos-device-id.json'), 'utf8');
  expect(text).toBe(JSON.stringify({ deviceId: first, createdAt: JSON.parse(text).createdAt }, null, 2));
});

it.each(['{}', 'torn in ha'])('counts a file that holds %s as none', async (content) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  await writeFile(path.join(userData, 'pos-device-id.json'), content);
  expect(await ask()).toBe('system-id');
  expect(await ask(true)).not.toBe('system-id');
});

it('says that the system has no name for itself', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  readMachine.mockRejectedValueOnce(new Error('no registry'));
  await expect(ask()).rejects.toThrow('Unable to retrieve machine ID: no registry');
});
