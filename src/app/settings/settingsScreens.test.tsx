// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PosAction } from '@/core/constants/posActions';
import type { QueuedAction } from '@/core/outbox/types';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { runThunks } from '@/core/store/middleware';
import { createRootReducer } from '@/core/store/rootReducer';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { composeLog } from '@/features/logs/rules/composeLog';
import { FailingActionsList } from '@/features/support/screens/FailingActionsList';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { reducers } from '../reducers';
import { PosActionsScreen } from './PosActionsScreen';

let till: Store;

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  till = createStore(createRootReducer(reducers), [runThunks]);
  holdStore(till);
});
afterEach(() => {
  cleanup();
  holdStore(null);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const show = (children: ReactNode) => render(<Provider store={till as unknown as ReduxStore}>{children}</Provider>);
const setOnline = (online: boolean) =>
  act(() => void till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } }));
const logIn = (waiter: object = {}) =>
  act(() => void till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: {}, ...waiter } }));
const button = (label: PlainTranslationKey) => screen.getByRole('button', { name: translate(label) });
const press = (label: PlainTranslationKey) => fireEvent.click(button(label));
const isEnabled = (label: PlainTranslationKey) => button(label).getAttribute('aria-disabled') !== 'true';

test('only the people who look after the tills see the maintenance tab', () => {
  logIn({ userMode: 1 });
  show(<PosActionsScreen />);
  expect(screen.queryByRole('tab', { name: 'Maintenance' })).toBeNull();
  logIn({ userMode: 2 });
  expect(screen.queryByRole('tab', { name: 'Maintenance' })).not.toBeNull();
});

test('the tab that is open stays when another person has one more before it', () => {
  const data = { ...till.getState().cashpoint.zatca, moduleActive: true };
  act(() => void till.dispatch({ type: 'Cashpoint/LOAD_ZATCA_STATUS_REQUEST', data }));
  logIn({ userMode: 1 });
  show(<PosActionsScreen />);
  fireEvent.click(screen.getByRole('tab', { name: 'Integrations' }));
  logIn({ userMode: 2 });
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Integrations');
});

test('in an outage a till can only leave its company; during a load not even that', () => {
  const loading = [
    'labels.settings.reloadData',
    'labels.user.resetButton',
    'labels.settings.fullDataReload',
    'labels.posActions.logOutFromCompanyAndForgetDevice',
    'labels.posActions.sendLogsToServer',
  ] as const;
  logIn({ userRights: { SuperUserMode: true } });
  show(<PosActionsScreen />);
  press('labels.posActions.admin');
  expect(loading.filter(isEnabled)).toEqual([]);
  expect(isEnabled('labels.posActions.logOutFromCompany')).toBe(true);
  setOnline(true);
  expect(loading.filter(isEnabled)).toEqual(loading);
  act(() => void till.dispatch({ type: 'App/DATA_DOWNLOAD_REQUEST' }));
  expect([...loading, 'labels.posActions.logOutFromCompany' as const].filter(isEnabled)).toEqual([]);
});

test('what was sold and not sent is thrown away by nobody but a manager', async () => {
  const ask = async (opener: PlainTranslationKey, confirm: PlainTranslationKey) => {
    press(opener);
    const question = await screen.findByRole('dialog');
    // The till tries to send what is left first.
    const button = await within(question).findByRole('button', { name: translate(confirm) });
    const mayConfirm = !button.matches(':disabled');
    const isTold = within(question).queryByText(translate('labels.settings.youDoNotHaveAccess')) !== null;
    fireEvent.keyDown(question, { key: 'Escape' });
    await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
    return { mayConfirm, isTold };
  };
  const reset = () => ask('labels.user.resetButton', 'labels.user.confirmManualReset');
  const leave = (confirm: PlainTranslationKey) => ask('labels.posActions.logOutFromCompany', confirm);
  logIn();
  show(<PosActionsScreen />);
  press('labels.posActions.admin');
  setOnline(true);
  expect([await reset(), await leave('labels.auth.confirmLogOut')]).toEqual([
    { mayConfirm: true, isTold: false },
    { mayConfirm: true, isTold: false },
  ]);
  // What others have ordered on a bill that was just voided here is looked after all the same.
  act(() => void till.dispatch({ type: 'EndedBills/NOTED', bills: { 6: { end: { closed: '' } } } }));
  expect(await reset()).toEqual({ mayConfirm: true, isTold: false });
  const bill = { ...initialInvoice(), invoiceNo: 7 };
  act(() => void till.dispatch({ type: 'Invoice/SET_INVOICE_HEADER', payload: bill }));
  expect(await reset()).toEqual({ mayConfirm: false, isTold: true });
  setOnline(false);
  expect(await leave('labels.auth.logOutAnyway')).toEqual({ mayConfirm: false, isTold: true });
  // Of a bill that was given up the audit trail alone tells.
  const log = composeLog(PosAction.deletingRow, { invoice: 7, actionSum: 5 });
  act(() => void till.dispatch({ type: 'ADD_LOG', log }));
  act(() => void till.dispatch({ type: 'Invoice/DELETE_SUCCESS', invoice: bill }));
  expect(await leave('labels.auth.logOutAnyway')).toEqual({ mayConfirm: false, isTold: true });
  const superUser = { vxUserId: 21, userRights: { SuperUserMode: true } };
  act(() => void till.dispatch({ type: 'Waiter/SELECT_SUPERUSER_SUCCESS', superUser }));
  expect(await leave('labels.auth.logOutAnyway')).toEqual({ mayConfirm: true, isTold: false });
});

test('support mends and drops writes that keep failing, and no others', async () => {
  const queue = (url: string, retries?: number) =>
    till.dispatch({
      type: 'PRINT_TO_OTHER_POS',
      retries,
      meta: { offline: { effect: { url, method: 'post', body: { copies: 1 } } } },
    } as never);
  for (const [url, retries] of [['Waiting'], ['Wrong', 3], ['Useless', 1]] as const) queue(url, retries);
  show(<FailingActionsList onClose={() => {}} />);
  expect(screen.queryByText(/Waiting/)).toBeNull();

  const [first] = screen.getAllByRole('button', { name: translate('labels.button.edit') });
  if (first) fireEvent.click(first);
  const field = screen.getByLabelText('json') as HTMLTextAreaElement;
  const save = () => screen.getByRole('button', { name: translate('labels.button.save') }) as HTMLButtonElement;
  const original = field.value;
  for (const text of ['{"type":', '12', 'null', '[1]', '{"type":"PRINT_TO_OTHER_POS"}', original]) {
    fireEvent.change(field, { target: { value: text } });
    expect(save().disabled).toBe(true);
  }
  fireEvent.change(field, { target: { value: original.replace('"copies": 1', '"copies": 2') } });
  fireEvent.click(save());

  const useless = screen.getByText(/Useless/).closest('li') as HTMLElement;
  fireEvent.click(within(useless).getByRole('button', { name: translate('labels.button.delete') }));
  const question = await screen.findByRole('dialog', { name: translate('labels.offline.confirmDelete') });
  fireEvent.click(within(question).getByRole('button', { name: translate('labels.button.delete') }));

  const left = till.getState().offline.outbox as (QueuedAction & {
    meta: { offline: { effect: { body?: object } } };
  })[];
  expect(left.map(({ meta }) => meta.offline.effect)).toMatchObject([
    { url: 'Waiting', body: { copies: 1 } },
    { url: 'Wrong', body: { copies: 2 } },
  ]);
});
