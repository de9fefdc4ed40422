import { expect, vi } from 'vitest';
import { envConfig } from '@/core/constants/environment';
import { setDataTables } from '@/core/data/downloadData';
import { setLogPlace } from '@/core/log/appLogger';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import type { Disk } from '@/core/platform/memoryEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { TillStore } from '@/core/store/createTillStore';
import { holdStore } from '@/core/store/holder';
import type { Middleware } from '@/core/store/middleware';
import { actionTime } from '@/core/utils/timeStamps';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { openShift } from '@/features/shifts/operations/openShift';
import { shiftChange } from '@/features/shifts/rules/changes';
import type { ShiftRecord } from '@/features/shifts/types';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startBackOffice } from '../../../backoffice/server';
import type { Temper } from '../../../backoffice/temper';
import { dataTables } from '../loaders';
import { middlewares } from '../middlewares';
import { provideServices } from '../services';
import { makeStore } from '../store';
import { noLogFiles } from './startTill';

export const ADA = 11;

const CODES = ['1111-2222-3333', '2222-3333-4444'];

/** The tills of one shop, each with its disk, its outbox and all data. One of them is at work at a time. */
export interface Shop {
  office: RunningBackOffice;
  /** Puts the till of that number to work; the first time it is bound, loaded and given its shifts. */
  workAt(cashpointId: number): Promise<TillStore>;
  /** The same after somebody pulled the plug. */
  startAgain(cashpointId: number): Promise<TillStore>;
  stop(): Promise<void>;
}

function openShifts({ dispatch }: TillStore, cashpointId: number): void {
  const place = { currency: 'EUR', userGid: 1, cashpointId, salepointId: 1, isPosShift: false } as ShiftRecord;
  const shift = (fields: Partial<ShiftRecord>) => ({ ...shiftChange(place, {}), opened: actionTime(), ...fields });
  dispatch(openShift(shift({ shiftNo: 1, vxUserId: 0, isPosShift: true })));
  dispatch(openShift(shift({ shiftNo: 2, vxUserId: ADA })));
}

/** What a till had under way ends with it: it would take the turn of the one that has started in its place. */
function createPlug(): { plug: Middleware; pull: () => void } {
  let isPulled = false;
  return {
    plug: () => (next) => (action) => (isPulled ? new Promise(() => {}) : next(action)),
    pull: () => {
      isPulled = true;
    },
  };
}

export async function startShop(temper?: Partial<Temper>): Promise<Shop> {
  const office = await startBackOffice({ temper });
  envConfig.API = office.address;
  setDataTables(dataTables);
  const takeBack = provideServices();
  const tills = new Map<number, { till: TillStore; disk: Disk; keys: Disk; pull: () => void }>();

  async function start(cashpointId: number, disk: Disk, keys: Disk): Promise<TillStore> {
    const { plug, pull } = createPlug();
    const till = makeStore({
      middlewares: [plug, ...middlewares],
      entries: memoryEntries(disk),
      afterPaint: (run) => void setImmediate(run),
      log: () => {},
      report: () => {},
    });
    tills.set(cashpointId, { till, disk, keys, pull });
    holdStore(till);
    setKeyValueEntries(memoryEntries(keys));
    setLogPlace({ files: noLogFiles, describeDevice: async () => ({}) });
    await till.restore();
    return till;
  }

  return {
    office,
    async workAt(cashpointId) {
      const known = tills.get(cashpointId)?.till;
      if (known) {
        holdStore(known);
        return known;
      }
      const till = await start(cashpointId, new Map(), new Map());
      await till.dispatch(handleActivate(CODES[cashpointId - 1] as string));
      till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
      await vi.waitFor(() => expect(till.getState().dataSync.dataLoaded).toBe(true), { timeout: 20_000 });
      till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: ADA, userGid: 1, userRights: {} } });
      openShifts(till, cashpointId);
      return till;
    },
    async startAgain(cashpointId) {
      const known = tills.get(cashpointId);
      if (!known) throw new Error(`Till ${cashpointId} has never been at work`);
      const { till, disk, keys, pull } = known;
      pull();
      till.stop();
      const again = await start(cashpointId, disk, keys);
      again.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
      return again;
    },
    async stop() {
      for (const { till } of tills.values()) till.stop();
      takeBack();
      holdStore(null);
      await office.stop();
    },
  };
}

/** All that the till had to tell has arrived. */
export const allSent = ({ getState }: TillStore): Promise<void> =>
  vi.waitFor(() => {
    expect(getState().offline.outbox).toEqual([]);
    expect(getState().shifts.shiftsToSend).toEqual([]);
  });

/** The same under fake timers, however often that takes. It ends them. */
export async function untilSent(till: TillStore): Promise<void> {
  while (till.getState().offline.outbox.length > 0) {
    await vi.advanceTimersByTimeAsync(1000);
    await new Promise((resolve) => void setImmediate(resolve));
  }
  vi.useRealTimers();
  await allSent(till);
}

/** The papers that wait for their printers: nobody prints here. */
export const papers = ({ getState }: TillStore): unknown[] =>
  getState().printers.jobs.map(({ params }) => (params as { name?: string }).name);
