import { setting } from '@/features/config/settings';
import 'fake-indexeddb/auto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getApiBaseUrl } from '@/core/api/baseUrl';
import { envConfig } from '@/core/constants/environment';
import { ModuleId } from '@/core/constants/moduleIds';
import { setHostApi } from '@/core/platform/hostApi';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { provideService } from '@/core/services';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { createRootReducer } from '@/core/store/rootReducer';
import { adjustConnectionsIfNeeded } from '@/features/auth/operations/adjustConnections';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { autoReloadDataIfNecessary } from '@/features/cashpoint/operations/autoReload';
import { loadZatcaStatus } from '@/features/cashpoint/operations/zatca';
import {
  loadCompanyInfo,
  loadDefaultCurrency,
  loadLoyalCustomerConfig,
} from '@/features/config/operations/companyLoads';
import { loadAds } from '@/features/config/operations/loadAds';
import { getModules, loadConfig } from '@/features/config/operations/loads';
import { loadPosConfig, loadPosConfigV2, setPosConfig } from '@/features/config/operations/posConfig';
import { isModuleActive, selectCompanyInfo } from '@/features/config/selectors';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startBackOffice } from '../../../backoffice/server';
import { dataTables } from '../loaders';
import { middlewares } from '../middlewares';
import { reducers } from '../reducers';
import { provideServices } from '../services';

let office: RunningBackOffice;
let till: Store;
let ends: (() => unknown)[];

beforeEach(async () => {
  office = await startBackOffice();
  envConfig.API = office.address;
  till = createStore(createRootReducer(reducers), middlewares);
  holdStore(till);
  setKeyValueEntries(memoryEntries(new Map()));
  ends = [provideServices(), () => office.stop()];
  await till.dispatch(handleActivate('1111-2222-3333'));
});

afterEach(async () => {
  for (const end of ends) await end();
  setHostApi(undefined);
  holdStore(null);
  vi.useRealTimers();
});

const config = () => till.getState().config;

const setOffice = (section: string, keyword: string, value: object) =>
  office.tables.put('configuration', `${section}/${keyword.toLowerCase()}/0`, { section, keyword, ...value });

test('the settings of the shop arrive in the forms in which the till reads them', async () => {
  setOffice('POS', 'serviceTaxProductId', { intValue: 5, floatValue: 12.5 });
  setOffice('VX4000', 'serviceChargeAsTax', { booleanValue: true });
  const loads = [loadConfig, loadCompanyInfo, loadLoyalCustomerConfig, loadPosConfig, loadPosConfigV2];
  await Promise.all([...loads.map((load) => till.dispatch(load())), till.dispatch(getModules(0))]);

  expect(setting(till.getState(), 'nationalLang')).toBe('ENG');
  expect(setting(till.getState(), 'autoLogOff')).toEqual({ isOn: false, seconds: 300 });
  expect(config().serviceCharge).toEqual({ productId: 5, tax: 12.5, showAsTax: true });
  expect(selectCompanyInfo(till.getState()).companyName?.textValue).toBe('Tern & Thistle Ltd');
  expect(config().loyalCustomerConfig.termsURL?.textValue).toBe('https://ternandthistle.example/terms');
  expect(isModuleActive(till.getState(), ModuleId.crm)).toBe(true);
  expect(isModuleActive(till.getState(), ModuleId.saleOrdersAndPrePayments)).toBe(false);
});

test('an empty answer leaves what the till goes by', async () => {
  await till.dispatch(loadDefaultCurrency());
  const before = till.getState();
  for (const path of ['Config/DefaultCurrency', 'Zatca/Status']) office.tables.remove('fixedAnswers', path);
  for (const load of [loadDefaultCurrency, loadZatcaStatus]) await till.dispatch(load());
  expect(till.getState().config.defaultCurrency).toBe(before.config.defaultCurrency);
  expect(till.getState().cashpoint.zatca).toBe(before.cashpoint.zatca);
});

test('a setting saved again and again stays one setting', async () => {
  await till.dispatch(loadPosConfig());
  const before = config().posConfig.length;
  for (const intValue of [5, 15, 20]) {
    await till.dispatch(setPosConfig({ keyword: 'ORDERTHRESHOLDMIN', intValue }, 'orderThresholdMin'));
  }
  expect(config().posConfig).toHaveLength(before + 1);
  expect(config().posConfigV2.orderThresholdMin?.intValue).toBe(20);
});

test('a company moves to a back office of its own once that one answers', async () => {
  const own = await startBackOffice();
  ends.push(() => own.stop());
  const toasts = () => till.getState().toaster.toasts.length;

  setOffice('VX5', 'customApi', { textValue: 'http://127.0.0.1:9/posapiv4' });
  await till.dispatch(adjustConnectionsIfNeeded());
  expect(getApiBaseUrl()).toBe(office.address);
  expect(toasts()).toBe(1);

  setOffice('VX5', 'CustomApi', { textValue: own.address.replace(/\/$/, '') });
  await till.dispatch(adjustConnectionsIfNeeded());
  expect(getApiBaseUrl()).toBe(own.address);
  expect(own.requests.map(({ request }) => request)).toEqual(['GET Alive']);
});

/** A folder for advertisements, and a host that fetches files into it when the test lets it. */
function adFolder() {
  const names = new Set<string>();
  const asked: string[] = [];
  const answers: Promise<{ statusCode: number }>[] = [];
  const downloadFile = async ({ fromUrl, toFile }: { fromUrl: string; toFile: string }) => {
    asked.push(fromUrl.split('Media')[1] ?? '');
    const answer = (await answers.shift()) ?? { statusCode: 200 };
    if (answer.statusCode === 200) names.add(toFile.replace('ads/', ''));
    return answer;
  };
  setHostApi({ filesystem: { downloadFile } } as never);
  const files = {
    createAssetsDirectoryIfMissing: async () => {},
    getAssetPath: (name: string) => `ads/${name}`,
    deleteAsset: async (name: string) => void names.delete(name),
    getAllAssets: async () => [...names].map((name) => ({ name })),
  };
  ends.push(provideService('assetFiles', () => files));
  /** Gives the function that lets the next file arrive. */
  const hold = () => {
    let release = () => {};
    answers.push(new Promise((resolve) => (release = () => resolve({ statusCode: 200 }))));
    return () => release();
  };
  return { held: () => [...names], asked, answers, hold };
}

function advertise(fileName: string, relation: number): void {
  office.tables.put('advertisements', relation, { fileName, relation, type: 0, fileData: '' });
}

test('an advertisement lands in its folder whatever its name says, and leaves it again', async () => {
  const { held } = adFolder();
  const offer = async (fileName: string, relation: number) => {
    advertise(fileName, relation);
    await till.dispatch(loadAds(0));
    return held();
  };
  expect(await offer('../device identity.json', 11)).toEqual(['deviceidentity.json']);
  expect(await offer('summer menu.png', 12)).toEqual(['summermenu.png']);
  expect(await offer('..', 13)).toEqual(['summermenu.png']);

  till.dispatch({ type: 'Config/REMOVE_AD_DATA', keys: [{ relationId: 11 }] });
  expect(config().adData?.relationId).toBe(12);
  till.dispatch({ type: 'Config/REMOVE_AD_DATA', keys: [12] });
  expect(config().adData).toBeNull();
  await vi.waitFor(() => expect(held()).toEqual([]));
});

test('an advertisement that failed is asked for again from where it was missed', async () => {
  const { asked, answers } = adFolder();
  answers.push(Promise.resolve({ statusCode: 503 }));
  await till.dispatch(loadAds(0));
  expect(config().adData).toBeNull();
  await till.dispatch(loadAds(office.tables.version));
  expect(asked).toEqual(['?maxRowVer=0', '?maxRowVer=0']);
  expect(config().adData?.fileName).toBe('soupoftheday.svg');
  await till.dispatch(loadAds(office.tables.version));
  expect(asked).toHaveLength(2);
});

test.each([
  ['the back office has taken it away', () => till.dispatch({ type: 'Config/REMOVE_AD_DATA', keys: [1] })],
  ['the company has logged out', () => till.dispatch({ type: 'LOG_OUT' })],
])('an advertisement isn’t kept when it arrives after %s', async (_, end) => {
  const { held, asked, hold } = adFolder();
  const letArrive = hold();
  const load = till.dispatch(loadAds(0));
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  end();
  letArrive();
  await load;
  expect([config().adData, held()]).toEqual([null, []]);
});

test('an advertisement that never comes keeps the till from nothing', async () => {
  const { asked, hold } = adFolder();
  hold();
  const context = { version: 0, isCallCentre: false };
  await Promise.all(dataTables.data.map((load) => till.dispatch(load(context))));
  await vi.waitFor(() => expect(asked).toHaveLength(1));
});

test('a newer advertisement is fetched once the one under way is here', async () => {
  const { held, asked, hold } = adFolder();
  const letArrive = hold();
  const load = till.dispatch(loadAds(0));
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  const { version } = office.tables;
  advertise('dinner.png', 2);
  await Promise.all([till.dispatch(loadAds(version)), till.dispatch(loadAds(version))]);
  letArrive();
  await load;
  expect(asked).toEqual(['?maxRowVer=0', `?maxRowVer=${version}`]);
  expect(held()).toEqual(['dinner.png']);
});

test.each([
  ['not yet', { booleanValue: true, intValue: 0 }, 24 * 60 - 1, false],
  ['after a day', { booleanValue: true, intValue: 0 }, 24 * 60, true],
  ['after the hours that the shop wants', { booleanValue: true, intValue: 3 }, 180, true],
  ['never, when the shop wants none', { booleanValue: false, intValue: 3 }, 9999, false],
])('data are loaded again %s', async (_, setting, minutes, isLoaded) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { autoRefreshData: setting } });
  till.dispatch({ type: 'App/DATA_DOWNLOAD_SUCCESS', time: new Date().toISOString() });
  vi.setSystemTime(Date.now() + minutes * 60_000);
  expect(await till.dispatch(autoReloadDataIfNecessary())).toBe(isLoaded);
});
