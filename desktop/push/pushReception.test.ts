import { mkdtemp, readFile, rm, stat, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { EventName } from '../bridge/requests';
import { RequestTable } from '../bridge/requestTable';
import { PushReception } from './pushReception';
import type { KnownToReceiver, PushReceiver, ReceiverEvents } from './receiver';

let userData: string;
let told: [EventName, unknown][];
let made: (KnownToReceiver & { events: ReceiverEvents; receiver: PushReceiver })[];
let connect: () => Promise<void>;
let push: PushReception;

const file = (name: string): string => path.join(userData, name);
const idsOnDisk = async (): Promise<string[]> => JSON.parse(await readFile(file('fcm-persistent-ids.json'), 'utf8'));
const message = (persistentId: string) => ({ persistentId, notification: { title: persistentId } });

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  userData = await mkdtemp(path.join(tmpdir(), 'till-push-'));
  [told, made] = [[], []];
  connect = async () => {};
  const host = {
    table: new RequestTable(),
    send: (event: EventName, payload: unknown) => void told.push([event, payload]),
    beforeQuit: () => {},
  };
  push = new PushReception(userData, host, async (known, events) => {
    const receiver = { token: 'token', connect: () => connect(), destroy: vi.fn() };
    made.push({ ...known, events, receiver });
    return receiver;
  });
});
afterEach(async () => {
  push.stop();
  vi.useRealTimers();
  await rm(userData, { recursive: true });
});

it('makes one receiver for quick starts, and tries again after a failed one', async () => {
  connect = () => Promise.reject(new Error('no network'));
  await expect(push.start()).rejects.toThrow('no network');
  expect(told).toEqual([['pushNotifications:onError', 'no network']]);
  expect(made[0]?.receiver.destroy).toHaveBeenCalled();
  connect = async () => {};
  expect(await Promise.all([push.start(), push.start()])).toEqual(['token', 'token']);
  expect(made).toHaveLength(2);
  expect(told.slice(1)).toEqual([['pushNotifications:onToken', 'token']]);
});

it('drops what the service sends again in the first five seconds, and remembers all it got', async () => {
  await writeFile(file('fcm-persistent-ids.json'), JSON.stringify(Array.from({ length: 300 }, (_, id) => `old ${id}`)));
  await push.start();
  expect(made[0]?.persistentIds).toHaveLength(256);
  const { events } = made[0] as (typeof made)[number];
  events.ready();
  await vi.advanceTimersByTimeAsync(4000);
  events.received(message('again'));
  await vi.advanceTimersByTimeAsync(2000);
  events.received(message('new'));
  expect(told.slice(1)).toEqual([['pushNotifications:onMessage', message('new')]]);
  await vi.waitFor(async () => expect((await idsOnDisk()).slice(-3)).toEqual(['old 299', 'again', 'new']));
  expect(await idsOnDisk()).toHaveLength(256);
});

it('keeps new credentials from the eyes of others and uses them at the next start', async () => {
  await push.start();
  const credentials = { fcm: { token: 'renewed' }, keys: { privateKey: 'secret' } };
  made[0]?.events.credentialsChanged(credentials);
  expect(told.at(-1)).toEqual(['pushNotifications:onToken', 'renewed']);
  await vi.waitFor(async () => {
    expect(await readFile(file('fcm-credentials.json'), 'utf8')).toBe(JSON.stringify(credentials, null, 2));
  });
  expect((await stat(file('fcm-credentials.json'))).mode & 0o077).toBe(0);
  push.stop();
  await push.start();
  expect(made[1]?.credentials).toEqual(credentials);
});

it('leaves nothing running when it is stopped in mid-start', async () => {
  const starting = push.start();
  push.stop();
  expect(await starting).toBeNull();
  expect(made[0]?.receiver.destroy).toHaveBeenCalled();
});
