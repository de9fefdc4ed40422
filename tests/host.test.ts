import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';

let office: RunningBackOffice;
let till: Till;

beforeAll(async () => {
  office = await startBackOffice();
  till = await Till.openInHost(office);
});

afterAll(async () => {
  await till?.close();
  await office.stop();
});

it('reaches the back office from its own window, and is the same till after a power cut', async () => {
  await till.bind(office, 1);
  const device = () => till.page.evaluate(() => globalThis.till.state().cashpoint.assigned?.posDeviceId);
  const before = await device();
  expect(before).toBe(office.tables.get('cashpoints', 1)?.posDeviceId);
  await till.page.evaluate(() => globalThis.till.saved());
  await till.kill();
  await till.start();
  await till.untilOnline();
  expect(await device()).toBe(before);
});
