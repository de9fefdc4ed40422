/*
 * Checks downloadProtectedFile on the desktop path, from the stored token to the toast the user
 * sees. Each test gets a hand-made store, a host API with a mocked downloadFile and a stored token
 * pair; fake-indexeddb supplies the IndexedDB that Node lacks. The host API and the store are
 * global, so they are taken away again afterwards.
 */
import 'fake-indexeddb/auto';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setHostApi } from '@/core/platform/hostApi';
import type { AnyAction } from '@/core/store/actions';
import { holdStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { downloadProtectedFile } from './downloadProtectedFile';
import { storeTokenPair } from './tokens';

const toasts: string[] = [];
const downloadFile = vi.fn(async (_: { toFile: string }) => ({ statusCode: 200 }));

beforeEach(async () => {
  toasts.length = 0;
  const getState = () => ({ config: { customApi: 'https://office.example/' } }) as RootState;
  // Runs thunks as the real store would and keeps just the type of raised toasts, which is what
  // the tests compare.
  const dispatch = (action: AnyAction | ThunkAction<unknown>): unknown => {
    if (typeof action === 'function') return action(dispatch as never, getState);
    if (action.type === 'TOASTER_APPEAR') toasts.push(action.toast.type);
    return action;
  };
  holdStore({ getState, dispatch: dispatch as never, subscribe: () => () => {} });
  setHostApi({ filesystem: { downloadFile }, downloadsDirectory: '/home/me/Downloads' } as never);
  await storeTokenPair({ token: 'T1', refreshToken: 'R1' });
});

afterEach(() => {
  setHostApi(undefined);
  holdStore(null);
});

it('puts the file into the downloads folder, whatever its name says', async () => {
  await downloadProtectedFile('Invoices/7/Export', '../../Invoice no 7.pdf');
  expect(downloadFile).toHaveBeenLastCalledWith({
    fromUrl: 'https://office.example/Invoices/7/Export',
    toFile: '/home/me/Downloads/Invoice_no_7.pdf',
    headers: { Authorization: 'Bearer T1' },
  });
  expect(toasts).toEqual(['success']);
});

it.each([
  ['the back office refuses', () => downloadFile.mockResolvedValueOnce({ statusCode: 404 }), 'StatusCode=404'],
  ['the desktop gives it no files', () => setHostApi({} as never), 'unavailable'],
])('says so when %s', async (_, prepare, reason) => {
  // Runs after beforeEach, so it overrides the working set-up: one case alters a single
  // downloadFile answer, the other replaces the whole host API.
  prepare();
  await expect(downloadProtectedFile('Invoices/7/Export', 'a.pdf')).rejects.toThrow(reason);
  expect(toasts).toEqual(['danger']);
});
