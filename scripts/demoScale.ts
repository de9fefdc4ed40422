import { mkdirSync, rmSync } from 'node:fs';
import { streamingScale } from '../backoffice/scale';
import { plugIn } from '../backoffice/serialDevice';
import type { RunningBackOffice } from '../backoffice/server';

const SHOP_TILL = 3;
const COM_SCALE = 15;
const PORT = 'COM3';
const NEW_GOODS_EVERY = 5000;

/** Puts a scale beside the shop's till, with other goods on it every few seconds. Gives the folder of its port. */
export function startDemoScale(office: RunningBackOffice, folder: string): string | undefined {
  // Windows has COM ports of its own.
  if (process.platform === 'win32') return undefined;
  try {
    rmSync(folder, { recursive: true, force: true });
    mkdirSync(folder, { recursive: true });
    const scale = streamingScale(plugIn(folder, PORT));
    const weigh = (): void => scale.load(Math.round(100 + Math.random() * 900) / 1000);
    weigh();
    setInterval(weigh, NEW_GOODS_EVERY);
    console.log('The till of the shop has a scale, with other goods on it every few seconds.');
  } catch (error) {
    console.log(`The demo has no scale: ${error}`);
    return undefined;
  }
  const { tables } = office;
  const isKnown = tables
    .all('devices')
    .some(({ cashpointId, deviceId }) => cashpointId === SHOP_TILL && deviceId === COM_SCALE);
  const device = { cashpointId: SHOP_TILL, deviceId: COM_SCALE, port: PORT, protocolVersion: 'CAS', baud: 9600 };
  const rowId = tables.nextKey('devices');
  if (!isKnown) tables.put('devices', rowId, { ...device, rowId });
  return folder;
}
