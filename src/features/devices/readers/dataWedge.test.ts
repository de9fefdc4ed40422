import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { browserDevice } from '@/core/platform/browserDevice';
import type { SystemMessages } from '@/core/platform/systemMessages';
import * as toaster from '@/core/toaster/toaster';
import { configureDataWedge, listenToDataWedge } from './dataWedge';

const API = 'com.symbol.datawedge.api';

/** Android, with Zebra's program on it. */
let listeners: { actions: readonly string[]; hear: (extras: Record<string, unknown>) => void }[];
let commands: string[];

const broadcast = (action: string, extras: Record<string, unknown>): void => {
  for (const { hear } of listeners.filter(({ actions }) => actions.includes(action))) hear(extras);
};

beforeEach(() => {
  listeners = [];
  commands = [];
  const systemMessages: SystemMessages = {
    send: (_action, extras) => void commands.push(Object.keys(extras)[0]?.replace(`${API}.`, '') ?? ''),
    listen(actions, _category, hear) {
      const listener = { actions, hear };
      listeners.push(listener);
      return () => void listeners.splice(listeners.indexOf(listener), 1);
    },
  };
  const deviceService = { ...browserDevice, manufacturer: async () => 'Zebra Technologies' };
  globalThis.tillShell = { deviceService, systemMessages };
});

afterEach(() => {
  globalThis.tillShell = undefined;
  vi.restoreAllMocks();
});

test.each([
  ['13.0', ['CREATE_PROFILE', 'SET_CONFIG', 'SET_CONFIG'], undefined],
  ['6.4', ['CREATE_PROFILE', 'SET_CONFIG', 'SET_CONFIG'], undefined],
  ['6.3.12', ['CREATE_PROFILE'], 'warning'],
  ['6.2.0', [], 'error'],
])('the scanner program in version %s is set up as far as it can be', async (version, done, complaint) => {
  const tell = vi.spyOn(toaster, 'showToaster').mockReturnValue('');
  await configureDataWedge();
  broadcast(`${API}.RESULT_ACTION`, { [`${API}.RESULT_GET_VERSION_INFO`]: { DATAWEDGE: version } });
  expect(commands).toEqual(['GET_VERSION_INFO', ...done]);
  expect(tell.mock.calls[0]?.[1]).toEqual(complaint && { type: complaint });
});

test('what the handheld scans is heard as long as somebody listens', () => {
  const codes: string[] = [];
  const stop = listenToDataWedge((code) => codes.push(code));
  const scan = (code: string) => broadcast('com.tarquel.VX5_POS.ACTION', { 'com.symbol.datawedge.data_string': code });
  scan('4006381333931');
  stop();
  scan('1');
  expect(codes).toEqual(['4006381333931']);
});
