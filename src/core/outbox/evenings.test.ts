import { expect, test } from 'vitest';
import type { ApiAnswer, ApiCall } from '@/core/api/types';
import type { Disk } from '@/core/platform/memoryEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { TillStore } from '@/core/store/createTillStore';
import { createTillStore } from '@/core/store/createTillStore';
import { queueByNumber } from '@/core/store/parts';
import type { Reducers } from '@/core/store/rootReducer';
import { SimulatedTime } from '../../../tests/simulation/time';
import { offlineQueueMiddleware } from './queueMiddleware';
import type { QueuedAction } from './types';

interface Sale {
  number: number;
  /** What no other sale has, even if it were given the same number. */
  mark: string;
}

type Chance = (share: number) => boolean;

function dice(seed: number): Chance {
  let state = seed * 2_654_435_761 + 1;
  return (share) => {
    state = (Math.imul(state ^ (state >>> 15), 0x2c1b3c6d) + 0x9e3779b9) | 0;
    return (state >>> 0) / 2 ** 32 < share;
  };
}

/** Takes what arrives, and answers late, badly or never while the evening is bad. */
function createPeer(clock: SimulatedTime, chance: Chance) {
  const received: Sale[] = [];
  let isBad = true;
  const communicate = (call: ApiCall): Promise<ApiAnswer<unknown>> =>
    new Promise((resolve, reject) => {
      const happens = (share: number) => isBad && chance(share);
      if (happens(0.2)) return void clock.setTimeout(() => reject(new Error('no way there')), 50);
      if (happens(0.1)) return void clock.setTimeout(() => reject({ response: { status: 503 } }), 50);
      received.push(call.data as Sale);
      if (happens(0.05)) return;
      const answer = () =>
        happens(0.2) ? reject(new Error('answer lost')) : resolve({ data: {} } as ApiAnswer<unknown>);
      clock.setTimeout(answer, happens(0.3) ? 4000 : 80);
    });
  return {
    received,
    communicate,
    calmDown: () => {
      isBad = false;
    },
  };
}

/** Numbers its sales itself, as a till must that also sells offline. */
const sales = (state = { last: 0 }, action: { type: string; number?: number }) =>
  action.number ? { last: action.number } : state;

async function evening(seed: number): Promise<void> {
  const clock = new SimulatedTime(0);
  const chance = dice(seed);
  const peer = createPeer(clock, chance);
  const disk: Disk = new Map();
  const stored: Sale[] = [];

  async function start(): Promise<{ till: TillStore; kill: () => void }> {
    const entries = memoryEntries(disk, clock, 10);
    const till = createTillStore({
      reducers: { sales } as unknown as Reducers,
      middlewares: [offlineQueueMiddleware],
      kept: {
        never: [],
        slices: {
          offline: {
            only: ['outbox', 'lastTransaction'],
            parts: { outbox: queueByNumber((entry: QueuedAction) => entry.meta.transaction) },
          },
        },
      },
      senders: { communicate: peer.communicate, dataReload: [] },
      maySend: () => true,
      entries,
      clock,
      afterPaint: (run) => void clock.setTimeout(run, 8),
      log: () => {},
      tellTrouble: () => {},
      untilDrawn: async () => {},
      report: () => {},
    });
    await till.restore();
    till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
    const kill = () => {
      entries.cut();
      till.stop();
    };
    return { till, kill };
  }

  function sell(till: TillStore, mark: string): void {
    const { last } = (till.getState() as unknown as { sales: { last: number } }).sales;
    const sale = { number: last + 1, mark };
    const effect = { url: 'sales', method: 'post', body: sale };
    till.dispatch({ type: 'SALE', number: sale.number, meta: { offline: { effect } } } as never);
    till.saved().then(() => stored.push(sale));
  }

  let { till, kill } = await start();
  for (let step = 0; step < 60; step += 1) {
    if (chance(0.5)) sell(till, `${seed}/${step}`);
    if (chance(0.05)) {
      await clock.pass(chance(0.5) ? 10 : 15);
      kill();
      ({ till, kill } = await start());
    }
    await clock.pass(chance(0.8) ? 300 : 40_000);
  }
  peer.calmDown();
  await clock.pass(1_200_000);

  const marks = new Map<number, string>();
  for (const { number, mark } of peer.received) {
    expect(marks.get(number) ?? mark, `number ${number} was given out twice`).toBe(mark);
    marks.set(number, mark);
  }
  expect(stored.filter(({ number, mark }) => marks.get(number) !== mark)).toEqual([]);
  expect(till.getState().offline.outbox).toEqual([]);
  kill();
}

test.each(Array.from({ length: 10 }, (_, block) => block))(
  'bad evenings, block %i: all that was stored arrives, and no number is given out twice',
  async (block) => {
    for (let seed = block * 20; seed < (block + 1) * 20; seed += 1) await evening(seed);
  },
);
