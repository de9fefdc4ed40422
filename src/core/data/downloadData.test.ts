/*
 * Runs the download thunks against a small HTTP server on this machine that plays the back office,
 * and a redux store with the real dataSync, session and toaster reducers. A test sets the answers
 * and the lists of loaders, dispatches a download and then looks at what was asked, loaded,
 * dispatched and toasted. The server gets a new port before each test, and startTill reads it, so
 * the till can only be started once the server listens. Requests, actions and loader calls gather
 * in shared records that are emptied before each test.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { applyMiddleware, combineReducers, legacy_createStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { appVersion, envConfig } from '@/core/constants/environment';
import type { AnyAction, Dispatch } from '@/core/store/actions';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { sessionReducer } from '@/core/store/session';
import { toasterReducer } from '@/core/toaster/reducer';
import { dataSyncReducer } from './dataSync';
import { downloadData, resetAndLoadFullData, setDataTables } from './downloadData';
import { reloadDataOnVersionChange } from './reloadDataOnVersionChange';
import type { DataLoader } from './types';

/** What the back office answers, by path; a path without an answer is refused. */
let answers: Record<string, unknown> = {};
let asked: string[] = [];
/**
 * Plain actions only; thunks are run by the middleware and leave no entry themselves.
 */
let actions: AnyAction[] = [];
let store: Store;

const server = createServer((request, response) => {
  asked.push(request.url ?? '');
  // The query is cut off for the lookup: "/DeletedData?maxRowVer=500" is answered from
  // "DeletedData", while `asked` keeps the whole text.
  const path = (request.url ?? '').slice(1).split('?')[0] ?? '';
  response.writeHead(path in answers ? 200 : 503, { 'content-type': 'application/json' });
  response.end(JSON.stringify({ data: answers[path] }));
});

const nothing = (): (() => Promise<void>) => async () => {};
/**
 * The steps around the lists, idle unless a test puts its own in their place.
 */
const tables = { refreshTokens: nothing, getApiUrlByRegion: nothing, afterDownload: [] };
const loaded = vi.fn<(name: string, version: number) => void>();
const loader =
  (name: string, answer: () => Promise<unknown> = async () => {}): DataLoader =>
  ({ version }) =>
  () => {
    // Noted before the answer comes, so a loader that fails or hangs shows up in the calls too.
    loaded(name, version);
    return answer();
  };

/**
 * `maxRowVer` is the version that the till has reached, null if it holds nothing. The built-in
 * address and the till's own both lead to the test server, until a test changes one of them.
 */
function startTill(maxRowVer: number | null): void {
  const customApi = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  envConfig.API = customApi;
  // A reducer that keeps its value whatever the action, for slices that the downloads only read.
  const fixed =
    <S>(value: S) =>
    (state: S | undefined) =>
      state ?? value;
  const reducer = combineReducers({
    dataSync: dataSyncReducer,
    session: sessionReducer,
    toaster: toasterReducer,
    config: fixed({ customApi, config: [] }),
    cashpoint: fixed({ assigned: { cashpointId: 12, posType: 3 } }),
    // Takes the value of any SET_CONFIG, so that a test can tell whether the new app version was
    // written down.
    localConfig: (state = { appVersion: '1.0.0' }, action: AnyAction) =>
      action.type === 'SET_CONFIG' ? { appVersion: action.value } : state,
  } as never);
  // Thunks get the outermost dispatch, so what they dispatch passes through here again and is
  // recorded as well.
  const thunks = applyMiddleware((api) => (next) => (action) => {
    if (typeof action === 'function') return action(api.dispatch, api.getState);
    actions.push(action as AnyAction);
    return next(action);
  });
  store = legacy_createStore(reducer, { dataSync: { maxRowVer } } as never, thunks) as unknown as Store;
  holdStore(store);
}

/**
 * Looks up the store at each call, because startTill replaces it for each test.
 */
const dispatch = ((action: never) => store.dispatch(action)) as Dispatch;
const toasts = () => store.getState().toaster.toasts.map(({ type }) => type);

beforeEach(async () => {
  answers = { Alive: true, MaxRowVer: 510, DeletedData: [] };
  asked = [];
  actions = [];
  loaded.mockClear();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Port 0 lets the system choose a free one.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
});
afterEach(async () => {
  holdStore(null);
  // Connections still open would keep close from calling back.
  server.closeAllConnections();
  await new Promise((done) => server.close(done));
});

test('a till that holds nothing loads everything, and remembers how far it came', async () => {
  startTill(null);
  const callCentres: boolean[] = [];
  const whoAsks: DataLoader =
    ({ isCallCentre }) =>
    async () =>
      void callCentres.push(isCallCentre);
  setDataTables({ ...tables, configuration: [loader('settings')], data: [loader('products'), whoAsks] });
  await dispatch(downloadData());
  // DeletedData isn't asked for: a till that holds nothing has nothing to forget.
  expect(asked).toEqual(['/MaxRowVer']);
  expect(loaded.mock.calls).toEqual([
    ['settings', 0],
    ['products', 0],
  ]);
  // The assigned cashpoint has posType 3, which is VX5_CALL_CENTER.
  expect(callCentres).toEqual([true]);
  expect(store.getState().dataSync).toMatchObject({ maxRowVer: 510, dataLoaded: true });
  expect(toasts()).toEqual([]);
});

test('later it asks for what changed, and forgets what is gone', async () => {
  startTill(500);
  answers.DeletedData = [
    { tableName: 'Product', ids: [7, 8] },
    { tableName: 'Attributes', keys: [{ attributeId: 1, productId: 7 }] },
    { tableName: 'Tables' },
    { tableName: 'constructor', ids: [1] },
  ];
  setDataTables({ ...tables, configuration: [], data: [loader('products')] });
  await dispatch(downloadData());
  expect(asked).toEqual(['/MaxRowVer', '/DeletedData?maxRowVer=500']);
  // The entry for Tables names no rows and so brings no action. "constructor" exists on every
  // object but is no key of the table's own, so it ends as WRONG_DELETED_DATA_KEY instead of
  // picking up an inherited function.
  expect(actions.filter(({ type }) => /DELETE/i.test(type))).toEqual([
    { type: 'DELETE/Products', data: [7, 8], keys: null },
    { type: 'DELETE/ProductAttributes', data: null, keys: [{ attributeId: 1, productId: 7 }] },
    { type: 'WRONG_DELETED_DATA_KEY', data: [1], keys: null },
  ]);
  // The loader gets 500, where the till stood, and not the 510 just answered, or the changes in
  // between would be missed.
  expect(loaded).toHaveBeenCalledWith('products', 500);
});

test('without all settings no lists are fetched, and the next download asks again from the same version', async () => {
  startTill(500);
  const refused = loader('users', () => Promise.reject(new Error('503')));
  setDataTables({ ...tables, configuration: [refused, loader('settings')], data: [loader('products')] });
  await dispatch(downloadData(true));
  // One refused setting doesn't stop the other, but products, which belongs to the lists, is never
  // begun.
  expect(loaded.mock.calls.map(([name]) => name)).toEqual(['users', 'settings']);
  expect(store.getState()).toMatchObject({ dataSync: { maxRowVer: 500 }, session: { dataFetching: false } });
  expect(toasts()).toEqual(['danger']);
});

test('a download that was under way when the lists were emptied does not call them whole', async () => {
  startTill(500);
  let finish = (): void => {};
  const slow = loader(
    'products',
    () =>
      new Promise<void>((resolve) => {
        finish = resolve;
      }),
  );
  setDataTables({ ...tables, configuration: [], data: [slow] });
  const automatic = dispatch(downloadData());
  // The slow loader must have started before the tables are replaced, or the first download might
  // pick up the second set.
  await vi.waitFor(() => expect(loaded).toHaveBeenCalled());

  // The full load is made to fail, so if the data counted as loaded at the end, that could only
  // come from the older download.
  setDataTables({ ...tables, configuration: [loader('users', () => Promise.reject(new Error('503')))], data: [] });
  const full = dispatch(resetAndLoadFullData());
  await vi.waitFor(() => expect(actions).toContainEqual({ type: 'RELOAD_FULL_DATA' }));
  // The older download finishes after the lists were emptied. Were it to write down 510 now, later
  // downloads would ask only for newer changes and the emptied lists would stay incomplete.
  finish();
  await Promise.all([automatic, full]);
  expect(store.getState().dataSync).toMatchObject({ maxRowVer: 0, dataLoaded: false });
  expect(store.getState().session.dataFetching).toBe(false);
});

test('a step that fails after the download keeps neither the others back nor the success', async () => {
  startTill(500);
  const last = vi.fn(async () => {});
  const broken = () => () => Promise.reject(new Error('no such user'));
  setDataTables({ ...tables, configuration: [], data: [], afterDownload: [broken, () => last] });
  await dispatch(downloadData(true));
  expect(last).toHaveBeenCalled();
  // The `true` given to downloadData brings this toast; the first test leaves it out and sees
  // none.
  expect(toasts()).toEqual(['success']);
});

/**
 * Another port than the test server's: the built-in back office is out of reach while the till's
 * own address still answers.
 */
const builtInIsDown = (): void => {
  envConfig.API = 'http://127.0.0.1:9/';
};
/**
 * Each path is now refused with 503, Alive and MaxRowVer included.
 */
const nothingAnswers = (): void => {
  answers = {};
};

test.each([
  ['starts without a network', true, nothingAnswers, { kept: 500, version: '1.0.0' }],
  ['reaches only its own back office, not the built-in one', true, builtInIsDown, { kept: 510, version: appVersion }],
  ['reaches the back office', true, () => {}, { kept: 510, version: appVersion }],
  ['has nobody logged in', false, nothingAnswers, { kept: 500, version: appVersion }],
])('after an update a till that %s', async (_case, isLoggedIn, happens, { kept, version }) => {
  startTill(500);
  // Has to follow startTill, which sets envConfig.API and would undo builtInIsDown.
  happens();
  setDataTables({ ...tables, configuration: [], data: [loader('products')] });
  await dispatch(reloadDataOnVersionChange(isLoggedIn));
  expect(store.getState()).toMatchObject({ dataSync: { maxRowVer: kept }, localConfig: { appVersion: version } });
  // A reload first brings the till up to date from 500, and only then loads everything from 0. In
  // the cases that stay at 500 no loader is called at all.
  const whole = [
    ['products', 500],
    ['products', 0],
  ];
  expect(loaded.mock.calls).toEqual(kept === 510 ? whole : []);
});

test('a full reload by hand that gets no answer leaves the till what it sells', async () => {
  startTill(500);
  nothingAnswers();
  setDataTables({ ...tables, configuration: [], data: [loader('products')] });
  await dispatch(resetAndLoadFullData());
  // This action empties the lists, so it may not go out before the back office has answered;
  // otherwise the till would have nothing left to sell.
  expect(actions).not.toContainEqual({ type: 'RELOAD_FULL_DATA' });
  expect(store.getState()).toMatchObject({ dataSync: { maxRowVer: 500 }, session: { dataFetching: false } });
  expect(toasts()).toEqual(['danger']);
});
