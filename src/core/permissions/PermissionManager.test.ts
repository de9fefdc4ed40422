import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Permissions } from './PermissionManager';
import type { PermissionName, PermissionProviders } from './providers';
import type { PermissionResult } from './result';
import { denied, GRANTED, UNDETERMINED } from './result';

/** A system that shows its questions and waits for a finger. */
const asked: { name: PermissionName; answer: (result: PermissionResult) => void }[] = [];
const background = { pauseWorker: vi.fn(), resumeWorker: vi.fn() };

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  asked.length = 0;
  const provider = (name: PermissionName) => ({
    getStatus: async () => UNDETERMINED,
    request: () => new Promise<PermissionResult>((answer) => void asked.push({ name, answer })),
  });
  const names: PermissionName[] = ['camera', 'notifications', 'bluetooth', 'fineLocation'];
  const permissions = Object.fromEntries(names.map((name) => [name, provider(name)])) as unknown as PermissionProviders;
  globalThis.tillShell = { permissions };
});
afterEach(() => {
  globalThis.tillShell = undefined;
  vi.useRealTimers();
});

test('one question at a time, one answer for all who asked, and the background rests meanwhile', async () => {
  const permissions = new Permissions(background);
  const heard = vi.fn();
  permissions.subscribe('camera', heard);
  const answers = [permissions.request('camera'), permissions.request('camera'), permissions.request('bluetooth')];
  await vi.advanceTimersByTimeAsync(0);
  expect(asked.map(({ name }) => name)).toEqual(['camera']);

  asked[0]?.answer(GRANTED);
  await vi.advanceTimersByTimeAsync(0);
  expect(asked.map(({ name }) => name)).toEqual(['camera', 'bluetooth']);
  expect(background.resumeWorker).not.toHaveBeenCalled();

  asked[1]?.answer(denied(false));
  expect(await Promise.all(answers)).toEqual([GRANTED, GRANTED, denied(false)]);
  expect(background.pauseWorker).toHaveBeenCalledTimes(1);
  expect(background.resumeWorker).toHaveBeenCalledTimes(1);
  expect(heard.mock.calls).toEqual([[UNDETERMINED], [GRANTED]]);
});

test('a question that nobody answers makes way for the next after two minutes', async () => {
  const permissions = new Permissions(background);
  const camera = permissions.request('camera');
  const bluetooth = permissions.request('bluetooth');
  await vi.advanceTimersByTimeAsync(120_000);
  expect(await camera).toEqual(UNDETERMINED);
  asked[1]?.answer(GRANTED);
  expect(await bluetooth).toEqual(GRANTED);
  expect(permissions.isPromptVisible()).toBe(false);
});
