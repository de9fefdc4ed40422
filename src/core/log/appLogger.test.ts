import 'fake-indexeddb/auto';
import { expect, test, vi } from 'vitest';
import { addPosErrorLog, addPosLog, createLoggerService, getLogsPath, loggerService, setLogPlace } from './appLogger';
import type { LogFiles } from './LogFiles';
import { pageLogFiles } from './pageLogFiles';

/** A busy machine may take its time. */
const soon = <R>(check: () => R | Promise<R>): Promise<R> => vi.waitFor(check, { interval: 5 });

test('the first line of all finds its way before anything else exists', async () => {
  await addPosLog('first');
  await Promise.all([createLoggerService(), createLoggerService()]);
  await addPosErrorLog('second');
  const files = pageLogFiles();
  await soon(async () => {
    const [day] = await files.readDir('logs');
    const text = await files.readFile(`logs/${day?.name}`);
    expect(text).toMatch(/^\{\n {2}"appVersion": "[\s\S]+\n\}\n[\s\S]+\[INFO\] : first\n[\s\S]+\[ERROR\] : second\n$/);
    expect(text.match(/"uniqueId": "[\w-]{36}"/g)).toHaveLength(1);
  });
});

test('without a place to write, lines wait for the next log and nobody is disturbed', async () => {
  const files = pageLogFiles('broken');
  const broken: LogFiles = { ...files, exists: () => Promise.reject(new Error('no disk')) };
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  setLogPlace({ files: broken, describeDevice: async () => ({}) });
  await addPosLog('lost?');
  await createLoggerService();
  expect(loggerService()).toBeNull();
  expect(getLogsPath()).toBe('');
  await addPosLog('waiting');
  broken.exists = files.exists;
  await createLoggerService();
  await addPosLog('found');
  await soon(async () => {
    const [day] = await files.readDir('logs');
    expect(await files.readFile(`logs/${day?.name}`)).toMatch(/lost\?\n.*waiting\n.*found\n/);
  });
});
