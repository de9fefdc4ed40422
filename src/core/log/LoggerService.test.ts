/*
 * Checks LoggerService together with the browser's file storage, on an IndexedDB in memory that
 * the first import installs. Each test gets a folder of its own and a clock that stands two
 * seconds before midnight. Writing goes on in the background after addLog returns, so the tests
 * wait with idle before they read the files. Time limits are collected in a list and run out only
 * when a test calls them.
 */
import 'fake-indexeddb/auto';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Clock } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import type { LogFiles } from './LogFiles';
import { LoggerService } from './LoggerService';
import { LogLevels } from './levels';
import { pageLogFiles } from './pageLogFiles';

/** A busy machine may take its time. */
const soon = <R>(check: () => R | Promise<R>): Promise<R> => vi.waitFor(check, { interval: 5 });

let now: number;
let files: LogFiles;
let folders = 0;
let limits: (() => void)[];

beforeEach(() => {
  // Months count from 0, so this is 31 March in local time; 5000 ms more make it 00:00:03 on 1
  // April.
  now = new Date(2025, 2, 31, 23, 59, 58).getTime();
  folders += 1;
  limits = [];
  files = pageLogFiles(`logs of test ${folders}`);
});

/** Short pauses pass at once; the limits pass when a test says so. */
const wait: Clock['setTimeout'] = (run, milliseconds) => {
  // The pause between two attempts is exactly 1000 and passes at once; the disk's limit of 60,000
  // lands in the list.
  if (milliseconds > 1000) limits.push(run);
  // A real timer even for a limit, so that its id can be cleared like any other.
  return setTimeout(milliseconds > 1000 ? () => {} : run, 0);
};

const make = async (): Promise<LoggerService> => {
  const service = new LoggerService({
    files,
    describeDevice: async (report) => {
      report('asked for the device');
      return { osName: 'Windows' };
    },
    clock: { ...systemClock, now: () => now, setTimeout: wait },
  });
  await service.init();
  return service;
};

const names = async (): Promise<string[]> => (await files.readDir('logs')).map(({ name }) => name).sort();
/**
 * Drops the device's JSON, which has no space before its colons. The note about a failed write has
 * none either, hence the second condition.
 */
const linesOf = async (name: string): Promise<string[]> =>
  (await files.readFile(`logs/${name}`)).split('\n').filter((line) => line.includes(' : ') || line.includes('failed'));
/**
 * addLog sets processBusy before it returns, so a write that has just been asked for isn't missed.
 */
const idle = (service: LoggerService) =>
  soon(() => {
    if (service.processBusy) throw new Error('still writing');
  });

test('begins each day with the device, and lets files go after 30 days', async () => {
  // On 31 March the last day to go is 1 March, so this file survives the start. After midnight it
  // is 2 March, and both files of that day go.
  await files.appendFile('logs/log_2025-03-02.txt', 'old');
  await files.appendFile('logs/log_2025-03-02_18-00-00.txt', 'old');
  await files.appendFile('logs/log_2025-03-03_18-00-00.txt', 'kept');
  await files.appendFile('logs/notes.txt', 'not ours');
  const service = await make();
  service.addLog('before midnight');
  await idle(service);
  now += 5000;
  service.addLog('after midnight', LogLevels.ERROR);
  await idle(service);

  const begin = `${JSON.stringify({ osName: 'Windows' }, null, 2)}\n`;
  expect(await files.readFile('logs/log_2025-04-01.txt')).toMatch(
    new RegExp(
      `^${begin.replace(/[{}]/g, '\\$&')}2025-04-01T00:00:03\\.000[+-]\\d\\d:\\d\\d \\[ERROR\\] : after midnight\n`,
    ),
  );
  // The line from describing the device came during init and waited, so it stands before the first
  // one logged by the test.
  expect(await linesOf('log_2025-03-31.txt')).toEqual([
    expect.stringContaining('[INFO] : asked for the device'),
    expect.stringContaining('[INFO] : before midnight'),
  ]);
  // Nobody waits for the deletion, so it may end after the write.
  await soon(async () =>
    expect(await names()).toEqual([
      'log_2025-03-03_18-00-00.txt',
      'log_2025-03-31.txt',
      'log_2025-04-01.txt',
      'notes.txt',
    ]),
  );
});

test('goes on in a new file after 5 MB', async () => {
  const service = await make();
  await idle(service);
  // Brings the file past the limit, which is checked before the next write.
  await files.appendFile('logs/log_2025-03-31.txt', 'x'.repeat(5 * 1024 * 1024));
  service.addLog('one more');
  await idle(service);
  expect(await names()).toEqual(['log_2025-03-31.txt', 'log_2025-03-31_23-59-58.txt']);
  // The waiting line was taken before the new file began; what the device's description logs comes
  // one write later.
  expect(await linesOf('log_2025-03-31.txt')).toEqual([
    expect.stringContaining('one more'),
    expect.stringContaining('asked for the device'),
  ]);
});

test('writes debug lines only at that level, the others at any', async () => {
  const service = await make();
  // An empty entry is ignored and logs nothing; the 0 below falls back to level 1.
  service.setLogLevel({});
  service.setLogLevel({ intValue: 0 });
  service.addLog('hidden', LogLevels.INFO, true);
  // Written at level 1 too: only the third argument of addLog makes a line depend on the level.
  service.debug('{"password":"s3cret"}');
  service.setLogLevel({ intValue: 3 });
  service.addLog('shown', LogLevels.INFO, true);
  await idle(service);
  // Cuts off the time, 29 characters, and the space after it.
  expect((await linesOf('log_2025-03-31.txt')).map((line) => line.slice(30))).toEqual([
    '[INFO] : asked for the device',
    '[INFO] : ================ SETTING LOG LEVEL TO 1 ================',
    '[DEBUG] : {"password":"***"}',
    '[INFO] : ================ SETTING LOG LEVEL TO 3 ================',
    '[INFO] : shown',
  ]);
});

test('keeps the lines that the disk refuses until the next one, and says so', async () => {
  const service = await make();
  await idle(service);
  const write = vi.spyOn(files, 'appendFile').mockRejectedValue(new Error('disk full'));
  service.addLog('first');
  await idle(service);
  // One attempt and three retries. After that nothing is tried until another line comes.
  expect(write).toHaveBeenCalledTimes(4);
  write.mockRestore();
  service.addLog('second');
  await idle(service);
  expect((await linesOf('log_2025-03-31.txt')).slice(1)).toEqual([
    expect.stringContaining('first'),
    expect.stringContaining('Writing logs to file failed: disk full'),
    expect.stringContaining('second'),
  ]);
});

test('goes on after a write that never ended', async () => {
  const service = await make();
  await idle(service);
  const write = vi.spyOn(files, 'appendFile').mockReturnValue(new Promise(() => {}));
  service.addLog('first');
  await soon(() => expect(write).toHaveBeenCalled());
  // Lets the limits run out, as if the minute had passed with the disk still silent.
  for (const pass of limits) pass();
  await soon(() => expect(service.logRows.at(-1)).toContain('The disk does not answer'));
  write.mockRestore();
  service.addLog('second');
  await idle(service);
  expect(await linesOf('log_2025-03-31.txt')).toContainEqual(expect.stringContaining('first'));
});

test('leaves the files alone while they are read', async () => {
  const service = await make();
  await idle(service);
  const read = () => files.readFile('logs/log_2025-03-31.txt');
  await service.whileNothingIsWritten(async () => {
    const before = await read();
    service.addLog('meanwhile');
    // Gives a write that wrongly started the time to show itself.
    await new Promise((resolve) => setTimeout(resolve, 5));
    expect(await read()).toBe(before);
  });
  await idle(service);
  expect(await read()).toContain('meanwhile');
});

test('takes a limited part of the browser storage: the oldest files go first', async () => {
  // Five such pieces are written and three stay: 10 and 11 o'clock go. The file without a time
  // counts as the newest of its day, though its name sorts first.
  const piece = 'x'.repeat(5 * 1024 * 1024);
  for (const hour of [10, 11, 12, 13]) await files.appendFile(`logs/log_2025-03-30_${hour}-00-00.txt`, piece);
  await files.appendFile('logs/log_2025-03-30.txt', piece);
  await files.appendFile('logs/log_2025-03-31.txt', 'x');
  expect(await names()).toEqual([
    'log_2025-03-30.txt',
    'log_2025-03-30_12-00-00.txt',
    'log_2025-03-30_13-00-00.txt',
    'log_2025-03-31.txt',
  ]);
});
