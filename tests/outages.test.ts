import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';

const ROUNDS = 10;

let office: RunningBackOffice;
let till: Till;

beforeAll(async () => {
  office = await startBackOffice();
  till = await Till.open(office);
  await till.bind(office, 1);
});

afterAll(async () => {
  await till?.close();
  await office.stop();
});

it('is online again within 15 seconds, ten outages in a row', { timeout: ROUNDS * 30_000 }, async () => {
  const waits: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    const wakeUp = office.disturbances.add('GET Alive', { kind: 'silent' });
    office.hub.turn(false);
    await till.until((state) => !state.offline.online);
    await sleep(2000);
    // The two come back in either order.
    if (round % 2 === 0) wakeUp();
    else office.hub.turn(true);
    await sleep(2000);
    wakeUp();
    office.hub.turn(true);
    const start = Date.now();
    await till.until((state) => state.offline.online);
    waits.push(Date.now() - start);
  }
  expect(waits.filter((wait) => wait > 15_000)).toEqual([]);
});
