/*
 * Checks the order in which serial ports are tried, with a fake desktop host that lists them.
 */
import { afterEach, expect, test } from 'vitest';
import { setHostApi } from '@/core/platform/hostApi';
import { findNextComPort } from './findNextComPort';

// The host is shared by the module, so it is taken away after the test.
afterEach(() => setHostApi(undefined));

test('the ports are gone through by their numbers, and then from the first again', async () => {
  const plugIn = (...names: string[]) =>
    setHostApi({
      hardware: { printer: { listComPorts: async () => names.map((path) => ({ path })) } },
    } as unknown as Parameters<typeof setHostApi>[0]);
  // Listed out of order on purpose: sorted as text, COM10 would come before COM2.
  plugIn('COM10', 'COM2', 'COM4');
  expect(await Promise.all(['COM3', 'COM9', 'COM10', ''].map(findNextComPort))).toEqual([
    'COM4',
    'COM10',
    'COM2',
    'COM2',
  ]);
  plugIn();
  expect(await findNextComPort('COM3')).toBeNull();
});
