import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { people } from '../backoffice/demo/staff';
import { streamingScale } from '../backoffice/scale';
import { plugIn } from '../backoffice/serialDevice';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

const SHOP_TILL = 3;

let office: RunningBackOffice;
let ports: string;
let till: Till;
let marta: Waiter;

beforeAll(async () => {
  office = await startBackOffice();
  ports = await mkdtemp(join(tmpdir(), 'ports-'));
  till = await Till.openInHost(office, { comPorts: ports });
  await till.bind(office, SHOP_TILL);
  marta = new Waiter(till, 'Marta Keller');
});

afterAll(async () => {
  await till?.close();
  await office.stop();
  await rm(ports, { recursive: true });
});

const says = (text: string) => till.page.getByText(text).waitFor();

/** From the list of devices to the settings of a new one, on the only port that has something on it. */
const addDevice = (type: string, model: string) =>
  marta.press('Add device', type, 'Next', model, 'Next', 'Next COM port');

it('finds a scale and a card reader, tries them, and works with them', async () => {
  const scale = streamingScale(plugIn(ports, 'COM3'));
  scale.load(0.512);
  await till.logIn('Marta');
  await till.page.getByText('Actions', { exact: true }).click();
  await till.page.getByText('Settings', { exact: true }).click();
  await till.page.getByRole('tab', { name: 'Devices' }).click();
  await addDevice('Scale', 'COM port scale');
  await marta.press('Weigh to test');
  await says('The scale works: 0.512 kg');
  await marta.press('Confirm');
  await says('Device added');

  const reader = plugIn(ports, 'COM4');
  const card = setInterval(() => reader.send('Em-Marine[5500] 10000,00021\r\n'), 300);
  await addDevice('Contactless card reader', 'IronLogic Z-2 USB');
  await marta.press('Next COM port', 'Read a card to test');
  await says('Card read: 1000000021');
  clearInterval(card);
  await marta.press('Confirm');
  await till.until((state) => state.devices.list.some(({ deviceId, port }) => deviceId === 47 && port === 'COM4'));

  await marta.press('Back', 'Log out');
  await till.until((state) => !state.waiter.activeWaiter);
  const martaId = people.find(({ name }) => name === 'Marta Keller')?.id;
  await vi.waitFor(
    async () => {
      reader.send('Em-Marine[5500] 10000,00021\r\n');
      expect(await till.page.evaluate(() => globalThis.till.state().waiter.activeWaiter?.vxUserId)).toBe(martaId);
    },
    { timeout: 10_000, interval: 500 },
  );

  await marta.press('100 €', 'Start shift', 'Yes');
  await marta.find('Brie', /^Brie/);
  await marta.button('Pay 13.20 €').waitFor();
  scale.stop();
});
