import 'fake-indexeddb/auto';
import { rmSync } from 'node:fs';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { envConfig } from '@/core/constants/environment';
import { addPosLog, createLoggerService, setLogPlace } from '@/core/log/appLogger';
import { addDeviceErrorLog } from '@/core/log/deviceLog';
import { defaultLogPlace } from '@/core/log/logPlace';
import { setHostApi } from '@/core/platform/hostApi';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { runThunks } from '@/core/store/middleware';
import { createRootReducer } from '@/core/store/rootReducer';
import type { Clock, TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import { loggerMiddleware } from '@/features/auditTrail/loggerMiddleware';
import { deviceLogsApiRequest, sendDeviceLogs, sendLogs } from '@/features/auditTrail/operations/uploads';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { addLog, handleAddLogsBulk } from '@/features/logs/actions';
import { checkLogFilesRequests } from '@/features/logs/operations/logFileRequests';
import { applicationStartLog } from '@/features/logs/operations/startLog';
import { composeLog } from '@/features/logs/rules/composeLog';
import { saveStoreDump } from '@/features/support/operations/storeDumps';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startBackOffice } from '../../../backoffice/server';
import type { HostLink } from '../../../desktop/bridge/hostApi';
import { createHostApi } from '../../../desktop/bridge/hostApi';
import { RequestTable } from '../../../desktop/bridge/requestTable';
import { answerFileRequests } from '../../../desktop/files/fileChannels';
import { reducers } from '../reducers';
import { provideServices } from '../services';

/** A busy machine may take its time. */
const soon = <R>(check: () => R | Promise<R>): Promise<R> => vi.waitFor(check, { interval: 5 });

let office: RunningBackOffice;
let till: Store;
let ends: (() => void)[];
/** What waits for its time; the test lets it come. */
let waiting: { run: () => void; milliseconds: number }[];

const clock: Clock = {
  ...systemClock,
  setTimeout: (run, milliseconds) => waiting.push({ run, milliseconds }) as unknown as TimerId,
};

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 5, 12) });
  waiting = [];
  office = await startBackOffice();
  envConfig.API = office.address;
  till = createStore(createRootReducer(reducers), [loggerMiddleware, runThunks]);
  holdStore(till);
  setKeyValueEntries(memoryEntries(new Map()));
  ends = [provideServices()];
  await till.dispatch(handleActivate('1111-2222-3333'));
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
});

afterEach(async () => {
  for (const end of ends) end();
  holdStore(null);
  await office.stop();
  vi.useRealTimers();
});

const nextRun = async (): Promise<number> => {
  await soon(() => expect(waiting).toHaveLength(1));
  const [next] = waiting.splice(0);
  next?.run();
  return next?.milliseconds ?? 0;
};
const unsent = () => till.getState().logs.list.length;
const arrived = () => office.tables.all('actionLog').map(({ quantity }) => quantity);
const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at);
const log = (from: number, to: number) =>
  till.dispatch(handleAddLogsBulk(numbers(from, to).map((quantity) => composeLog(301, { quantity }))));

test('sends the audit trail in order, 500 records every 20 seconds, and loses none to a refusal', async () => {
  log(1, 1100);
  office.disturbances.add('POST Log', { kind: 'refuse', status: 500 }, 1);
  ends.push(sendLogs(till, clock));
  expect(await nextRun()).toBe(20_000);
  expect(arrived()).toEqual([]);
  await soon(() => expect(arrived()).toHaveLength(500));
  log(1101, 1101);
  for (const left of [601, 101, 0]) {
    await soon(() => expect(unsent()).toBe(left));
    await nextRun();
  }
  expect(arrived()).toEqual(numbers(1, 1101));
  expect(office.tables.all('actionLog')[0]).toMatchObject({ cashpointId: 1, shift: 0, posShift: 0, version: 0 });
});

test('a record that the back office never takes holds up no other, and is given up alone', async () => {
  log(1, 60);
  till.dispatch(addLog(composeLog(null as never, { quantity: 0 })));
  log(61, 600);
  ends.push(sendLogs(till, clock));
  for (let time = 0; unsent() > 0 && time < 40; time += 1) await nextRun();
  expect(arrived()).toEqual(numbers(1, 600));
});

test('a back office that refuses everything for a while loses nothing of the audit trail', async () => {
  log(1, 4);
  const isWell = office.disturbances.add('POST Log', { kind: 'refuse', status: 400 });
  ends.push(sendLogs(till, clock));
  for (let time = 0; time < 5; time += 1) await nextRun();
  await soon(() => expect(waiting).toHaveLength(1));
  expect(unsent()).toBe(4);
  isWell();
  for (let time = 0; unsent() > 0 && time < 9; time += 1) await nextRun();
  expect(arrived().sort()).toEqual(numbers(1, 4));
});

test('keeps what is written while a batch is on its way, and sends nothing while offline', async () => {
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
  log(1, 2);
  ends.push(sendLogs(till, clock));
  await soon(() => expect(waiting).toHaveLength(1));
  expect(office.requests.filter(({ request }) => request === 'POST Log')).toEqual([]);
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  office.disturbances.add('POST Log', { kind: 'slow', milliseconds: 30 }, 1);
  await nextRun();
  log(3, 3);
  await soon(() => expect(arrived()).toEqual([1, 2]));
  await soon(() => expect(unsent()).toBe(1));
});

test('the day begins with the device that the till runs on', async () => {
  await till.dispatch(applicationStartLog());
  expect(till.getState().logs.list).toMatchObject([
    { actionCode: 101, description: 'POS started', cashpointId: 1, deviceInfo: { uniqueId: expect.any(String) } },
  ]);
});

test('sends what happened to the device, masked, at most the last hundred entries', async () => {
  for (const code of numbers(1, 101)) addDeviceErrorLog('login', code, '{"password":"s3cret"}');
  ends.push(sendDeviceLogs(till, clock));
  await soon(() => expect(till.getState().logs.deviceLogs).toEqual([]));
  const entries = office.tables.all('deviceLog').map(({ entry }) => entry);
  expect(entries).toHaveLength(100);
  expect(entries[0]).toMatchObject({ type: 0, title: 'login', code: 2, info: '{"password":"***"}' });
  expect(await nextRun()).toBe(30_000);
});

test('a dump that could not be sent is told and kept for later', async () => {
  const dump = { type: 2, title: 'Dumped store data ', code: 3, info: '{}', deviceInfo: '{}', logTime: '' } as const;
  await till.dispatch(deviceLogsApiRequest([dump], true, true));
  expect(till.getState().logs.deviceLogs).toEqual([]);
  office.disturbances.add('POST DeviceLog', { kind: 'cutBefore' }, 1);
  await till.dispatch(deviceLogsApiRequest([dump], true, true));
  expect(till.getState().logs.deviceLogs).toEqual([dump]);
  expect(till.getState().toaster.toasts.map(({ type }) => type)).toEqual(['success', 'danger']);
});

test('writes the state to a file for support, without what opens doors, and says where or why not', async () => {
  await till.dispatch(saveStoreDump());
  const written = new Map<string, string>();
  const writeFile = async (path: string, text: string) => void written.set(path, text);
  setHostApi({ appDirectory: '/data', filesystem: { writeFile } } as never);
  ends.push(() => setHostApi(undefined));
  const effect = { url: 'login', method: 'post', body: { password: 's3cret' } };
  till.dispatch({ type: 'DATA_RELOAD', meta: { offline: { effect } } });
  till.dispatch(addLog(composeLog(216)));
  await till.dispatch(saveStoreDump());
  const [[path, text] = ['', '']] = written;
  expect(path).toBe('/data/dumpedStore_2025-03-05 12-00-00.txt');
  expect(JSON.parse(text)).toMatchObject({ logs: { list: [{ actionCode: 216 }] }, offline: {} });
  expect(text).toContain('"password":"***"');
  expect(till.getState().toaster.toasts).toMatchObject([
    { type: 'danger', message: 'Filesystem API not available' },
    { type: 'normal', message: expect.stringContaining(path) },
  ]);
});

/** A host's files without its windows. */
async function startHostFiles() {
  const userData = await mkdtemp(join(tmpdir(), 'till-logs-'));
  ends.push(() => rmSync(userData, { recursive: true }));
  const table = new RequestTable();
  answerFileRequests(table, { userData, downloads: userData });
  const request = (channel: string, ...args: unknown[]) => table.answer(channel, args, { send: () => {} });
  const link = { request, listen: () => () => {}, removeAll: () => {} } as unknown as HostLink;
  setHostApi(createHostApi(link, { platform: 'linux', appDirectory: userData, downloadsDirectory: userData }));
  ends.push(() => setHostApi(undefined));
}

test.each([
  ['host', startHostFiles, ['2025-03-01T00:00:00', '2025-03-03T00:00:00']],
  // The same days in Helsinki, as the clock in Greenwich has them.
  ['browser', async () => {}, ['2025-02-28T22:00:00Z', '2025-03-02T22:00:00Z']],
])(
  'sends the back office the log files of the days that it asks for, once: kept by the %s',
  async (_, prepare, days) => {
    vi.stubEnv('TZ', 'Europe/Helsinki');
    ends.push(() => vi.unstubAllEnvs());
    await prepare();
    const place = defaultLogPlace();
    const { files } = place;
    await files.mkdir(files.folder);
    for (const name of ['2025-02-28', '2025-03-01', '2025-03-03_18-00-00', '2025-03-04']) {
      await files.appendFile(`${files.folder}/log_${name}.txt`, `text of ${name}`);
    }
    setLogPlace(place);
    await createLoggerService();
    const [startDate = '', endDate = ''] = days;
    const request = { requestId: 9, cashpointId: 1, startDate, endDate };
    office.tables.put('logFileRequests', 9, request);
    await Promise.all([checkLogFilesRequests(), checkLogFilesRequests()]);
    const upload = office.tables.get('logFileRequests', 9)?.upload;
    expect(upload?.match(/filename="[^"]+"/g)).toEqual([
      'filename="log_2025-03-01.txt"',
      'filename="log_2025-03-03_18-00-00.txt"',
    ]);
    expect(upload).toContain('text of 2025-03-03_18-00-00');
    expect(office.requests.filter(({ request }) => request.startsWith('PUT Log'))).toHaveLength(1);

    // The diary goes on after it was read.
    await addPosLog('after the upload');
    await soon(async () => {
      const names = (await files.readDir(files.folder)).map(({ name }) => name).sort();
      expect(await files.readFile(`${files.folder}/${names.at(-1)}`)).toContain('after the upload');
    });
  },
);
