// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setLogPlace } from '@/core/log/appLogger';
import { SuperUserLoginModal } from '@/features/waiter/SuperUserLoginModal';
import { translate } from '@/translations/translate';
import type { StartedTill } from '../testing/startTill';
import { noLogFiles, startTill } from '../testing/startTill';

let started: StartedTill;

beforeEach(async () => {
  started = await startTill();
});
afterEach(async () => {
  cleanup();
  await started.stop();
});

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const field = () => screen.getByTestId<HTMLInputElement>('password');
const type = (value: string) => fireEvent.change(field(), { target: { value } });

test('the answer about one manager leaves alone what the next one types', async () => {
  const { till, office } = started;
  const lines: string[] = [];
  const appendFile = async (_: string, text: string) => void lines.push(text);
  setLogPlace({ files: { ...noLogFiles, appendFile }, describeDevice: async () => ({}) });
  const managers = ['Marta', 'Olaf'].map((firstName, vxUserId) => ({ vxUserId, firstName, userGid: 2 }));
  till.dispatch({ type: 'GET_USERS_SUCCESS', users: managers, isInitialLoad: true });
  till.dispatch({
    type: 'GET_USER_GROUPS_SUCCESS',
    userGroups: [{ userGroupId: 2, posRights: { SuperUserMode: true } }],
  });
  render(
    <Provider store={till as unknown as ReduxStore}>
      <SuperUserLoginModal onClose={() => {}} />
    </Provider>,
  );
  press('Marta');
  type('wrong');
  office.disturbances.add('POST login', { kind: 'slow', milliseconds: 50 });
  fireEvent.keyDown(field(), { key: 'Enter' });
  press(translate('labels.button.back'));
  press('Olaf');
  type('99');
  // The dialog writes this down as it takes the answer.
  await act(() => vi.waitUntil(() => lines.join().includes('handleLogin error')));
  expect(field().value).toBe('99');
});
