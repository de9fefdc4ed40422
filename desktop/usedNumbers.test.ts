import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { UsedNumbers } from './bridge/records';
import { RequestTable } from './bridge/requestTable';
import { answerUsedNumbers } from './usedNumbers';

let userData: string;
const file = () => path.join(userData, 'used-numbers.json');

function start() {
  const table = new RequestTable();
  answerUsedNumbers(table, userData);
  return {
    read: () => table.answer('device:readUsedNumbers', [], { send: () => {} }),
    keep: (numbers: UsedNumbers) => table.answer('device:keepUsedNumbers', [numbers], { send: () => {} }),
  };
}

beforeEach(async () => {
  userData = await mkdtemp(path.join(tmpdir(), 'till-numbers-'));
});
afterEach(() => rm(userData, { recursive: true }));

it('keeps the numbers over a restart, in a file that never grows', async () => {
  const numbers = { invoiceNo: 2_000_017, invoiceRowId: 2_000_940, paymentId: null };
  const till = start();
  expect(await till.read()).toBeNull();
  const { length } = await readFile(file());
  await till.keep({ invoiceNo: 2_999_999, invoiceRowId: 2_999_999, paymentId: 2_999_999 });
  await till.keep(numbers);
  expect((await readFile(file())).length).toBe(length);
  expect(await start().read()).toEqual(numbers);
});

it('says that a torn file can not be read', async () => {
  await writeFile(file(), '{"invoiceNo":20');
  await expect(start().read()).rejects.toThrow();
});
