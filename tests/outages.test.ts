import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RunningBackOffice } from '../backoffice/server';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';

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

it('is online again within 15 seconds, ten outages in a row', async () => {
  const waits: number[] = [];
  for (let round = 0; round < 10; round += 1) {
    const answer = office.disturbances.add('GET Alive', { kind: 'cutBefore' });
    office.hub.turn(false);
    await till.until((state) => !state.offline.online);
    // Each outage lasts longer than the one before it, and the two come back in either order.
    await till.skipWaiting(round * 1100);
    if (round % 2 === 0) answer();
    else office.hub.turn(true);
    await till.skipWaiting(2000);
    answer();
    office.hub.turn(true);
    waits.push(await till.untilOnline());
  }
  expect(waits.filter((wait) => wait > 15_000)).toEqual([]);
});
