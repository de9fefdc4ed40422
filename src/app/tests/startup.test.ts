import { expect, test, vi } from 'vitest';
import type { Dispatch } from '@/core/store/actions';
import { runStartup } from '../startup';

const dispatch = ((thunk: (dispatch: Dispatch) => unknown) => thunk(dispatch)) as Dispatch;

test('the start waits for the tokens, and a step beside it may fail or take its time', async () => {
  const done: string[] = [];
  const starting = dispatch(
    runStartup({
      reconcilePendingAdyenPayment: async () => void done.push('payment'),
      initializeHardware: () => new Promise(() => {}),
      updateDeviceInfo: () => Promise.reject(new Error('503')),
      createSocketHandler: () => done.push('hub'),
      refreshTokens: async () => {
        await new Promise((resolve) => setImmediate(resolve));
        done.push('tokens');
      },
    }),
  );
  await starting;
  expect(done).toEqual(['tokens', 'hub', 'payment']);
});

test('a step that fails outright ends the sequence, and the till opens all the same', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const later = vi.fn();
  const broken = () => {
    throw new Error('no hub');
  };
  await dispatch(runStartup({ createSocketHandler: broken, sendLogs: later }));
  expect(later).not.toHaveBeenCalled();
});
