import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { plugIn } from '../../../backoffice/serialDevice';
import type { EventName, Events } from '../../bridge/requests';
import { ComPorts } from '../serial/comPorts';
import { DistanceReader } from './distanceReader';
import { readerModelOf } from './proximityCards';

const FRAME = Buffer.from([0xff, 0xff, 0xff, ...Array(17).fill(1), 0x00, 0x2c, 0x1b, 0x0a, 0x03]);

it.each<[string, number, boolean, (string | Buffer)[], string[]]>([
  ['the number as it is printed on the card', 47, false, ['Mifare[0A1B2C3D]\r\n'], ['04406922']],
  ['a longer one', 47, false, ['Mifare[04A1B2C3D4E5F6]\n'], ['22954467']],
  ['nothing of a number that is too short', 47, false, ['Mifare[0A1B2C]\nMifare[XY1B2C3D]\n'], []],
  ['the digits of the older cards', 47, false, ['Em-Marine[5500] 045,23456\r\n'], ['04523456']],
  ['the other end of long numbers', 50, false, ['Mifare[2C00001B0A]\r\n'], ['04402587']],
  ['the number as it is, where the shop wants it so', 50, true, ['Mifare[0a1b2c3d]\r\n'], ['0A1B2C3D']],
  ['a line that comes in pieces, after noise', 47, false, ['\0zz\nMif', 'are[0A1B2C3D]', '\r\n'], ['04406922']],
  ['a frame', 54, false, [FRAME], ['04406922']],
  ['a frame as hex', 54, true, [FRAME], ['0A1B2C00']],
  [
    'frames that come in pieces, after noise',
    54,
    false,
    [Buffer.from([7, 0xff, 0xff]), FRAME.subarray(2, 9), Buffer.concat([FRAME.subarray(9), FRAME])],
    ['04406922', '04406922'],
  ],
])('a reader gives %s', (_, deviceId, deviceFlag, parts, cards) => {
  const device = { deviceId, deviceFlag };
  const parser = readerModelOf(device).parser(device);
  expect(parts.flatMap((part) => parser.push(Buffer.from(part as string))).map(({ card }) => card)).toEqual(cards);
});

const READER = { deviceId: 47, port: 'COM3' };
const CARD = 'Mifare[0A1B2C3D]\r\n';

let folder: string;
let heard: [EventName, unknown][];
let reader: DistanceReader;

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  folder = mkdtempSync(path.join(tmpdir(), 'ports-'));
  heard = [];
  const send = <E extends EventName>(event: E, payload: Events[E]) => void heard.push([event, payload]);
  reader = new DistanceReader(new ComPorts('linux', folder), { send });
});

afterEach(async () => {
  await reader.stop();
  rmSync(folder, { recursive: true });
  vi.restoreAllMocks();
});

const cards = () => heard.filter(([event]) => event === 'hardware:distanceReader:cardRead');

it('is on the port that was asked for last, however fast screens change', async () => {
  const [first, second] = ['COM3', 'COM4'].map((port) => plugIn(folder, port));
  const starts = [reader.start(READER), reader.start(READER), reader.stop(), reader.start({ ...READER, port: 'COM4' })];
  await Promise.all(starts);
  expect(reader.status).toMatchObject({ readerConnected: true, port: 'COM4' });
  first?.send(CARD);
  second?.send(CARD);
  await vi.waitFor(() => expect(cards()).toHaveLength(1));
  expect(cards()[0]?.[1]).toEqual({ card: '04406922', raw: '0A1B2C3D', model: 'IRONLOGIC_Z2USB' });
  first?.unplug();
  second?.unplug();
});

it('tells the page when its plug is pulled, and can be started again once it is back', async () => {
  const line = plugIn(folder, 'COM3');
  await reader.start(READER);
  line.unplug();
  await vi.waitFor(() =>
    expect(heard.at(-1)).toMatchObject(['hardware:distanceReader:statusChange', { readerConnected: false }]),
  );
  await expect(reader.start(READER)).rejects.toThrow('COM3');
  const again = plugIn(folder, 'COM3');
  await reader.start(READER);
  again.send(CARD);
  await vi.waitFor(() => expect(cards()).toHaveLength(1));
  again.unplug();
});
