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

it('stays at its size when a second finger touches the screen', async () => {
  const session = await till.page.context().newCDPSession(till.page);
  const touch = (type: 'touchStart' | 'touchMove', apart: number) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: [400 - apart, 400 + apart].map((x, id) => ({ x, y: 300, id })),
    });
  await touch('touchStart', 20);
  for (let apart = 40; apart < 300; apart += 20) await touch('touchMove', apart);
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  expect(await till.page.evaluate(() => visualViewport?.scale)).toBe(1);
});
