/*
 * Random evenings are played on one till, and at the end the sums at the back office are compared
 * with the sales made. A seeded dice chooses the steps, the network's failures and the moments
 * when the machine loses power, while fake timers let the hours pass at once. The real store runs
 * over a disk kept in memory, which outlives the store, and its requests go through a transport
 * that may lose them on either way. Each sale has a mark of its own, so one that is missing or
 * counted twice can be found in the stored shifts.
 */
import type { AxiosAdapter, AxiosResponse } from 'axios';
import { AxiosError } from 'axios';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getApiBaseUrl } from '@/core/api/baseUrl';
import { setTransport } from '@/core/api/http';
import { dataReload } from '@/core/data/dataReload';
import { setLogPlace } from '@/core/log/appLogger';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import type { Disk } from '@/core/platform/memoryEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { TillStore } from '@/core/store/createTillStore';
import { holdStore } from '@/core/store/holder';
import type { Middleware } from '@/core/store/middleware';
import { systemClock } from '@/core/utils/clock';
import { actionTime } from '@/core/utils/timeStamps';
import type { InvoicePayment } from '@/features/invoice/types';
import { changeShifts } from '@/features/shifts/operations/changeShifts';
import { handleCloseShift } from '@/features/shifts/operations/handleCloseShift';
import { loadShifts } from '@/features/shifts/operations/loadShifts';
import { openShift } from '@/features/shifts/operations/openShift';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import { shiftChange } from '@/features/shifts/rules/changes';
import { selectPosShift, selectShiftsOfSale, selectWaiterShift } from '@/features/shifts/selectors';
import type { ShiftRecord } from '@/features/shifts/types';
import type { BackOffice } from '../../../backoffice/backOffice';
import { createBackOffice } from '../../../backoffice/backOffice';
import { bindTill } from '../../../backoffice/boundTill';
import { fillDemo } from '../../../backoffice/demo/demo';
import { Tables } from '../../../backoffice/tables';
import { Dice } from '../../../tests/simulation/dice';
import { middlewares } from '../middlewares';
import { makeStore } from '../store';
import { noLogFiles } from '../testing/startTill';

const WAITERS = [11, 12];
/**
 * Months count from 0 here, so 11 is December.
 */
const EVENING = Date.UTC(2026, 11, 31, 18);

beforeEach(() => {
  // Only these are faked, so promises still settle by themselves; what waits for a timeout moves
  // on when a test advances the time.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: EVENING });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

afterEach(() => {
  holdStore(null);
  vi.useRealTimers();
  vi.restoreAllMocks();
});

interface Sale {
  /** Stands where the kind of payment stands, so that each sale can be found again in the sums. */
  mark: number;
  /**
   * Can be negative, as the dice give anything from -5.00 to 20.00.
   */
  sum: number;
  /** "maybe": the machine died before the sale was on its disk. */
  isStored: boolean | 'maybe';
}

/**
 * The asynchronous form also lets promises settle between the timers, so requests that wait
 * several times in a row get through.
 */
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

function openOffice(): BackOffice {
  const tables = new Tables();
  fillDemo(tables, { accessTokenSeconds: 1_000_000 });
  return createBackOffice({ tables });
}

/** One till with two waiters, a bad network, and a plug that somebody pulls now and then. */
class Evening {
  /**
   * Stands before the field that binds the till to it, because fields are set in the order in
   * which they are written.
   */
  readonly office = openOffice();
  readonly sales: Sale[] = [];
  private readonly ask = bindTill(this.office, 1).ask;
  private readonly dice: Dice;
  /**
   * Belongs to the evening and not to the store, so a machine started again finds what the one
   * before had written. It begins with a user and an assigned till.
   */
  private readonly disk: Disk = new Map([
    ['auth/user', JSON.stringify({ cashpointId: 1, refresh: { exp: EVENING } })],
    ['cashpoint/assigned', JSON.stringify({ cashpointId: 1, salepointId: 1 })],
    ['config/customApi', '""'],
  ]);
  /**
   * Says whether requests get through at all. The till's own idea of being online is set
   * separately by an action, so the two can differ for a moment.
   */
  private isUp = true;
  /**
   * Adds the random failures and long waits; it is switched off at the end so that everything
   * still open can arrive.
   */
  private isBad = true;
  private till!: TillStore;
  private pullPlug = () => {};

  constructor(seed: number) {
    this.dice = new Dice(seed);
  }

  get state() {
    return this.till.getState();
  }

  private happens(share: number): boolean {
    return this.isBad && this.dice.happens(share);
  }

  /**
   * A request can fail before it reaches the office, be refused with 503 without the office doing
   * anything, or be carried out and lose its answer on the way back. In the last case the till
   * can't tell that it worked and may send the same again, which must not count twice.
   */
  private readonly answer: AxiosAdapter = async (config) => {
    const fail = () => Promise.reject(new AxiosError('no way there', 'ERR_NETWORK', config));
    const wait = () => pause(this.happens(0.2) ? this.dice.between(1000, 9000) : this.dice.between(5, 80));
    const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
    if (!this.isUp) return fail();
    await wait();
    // Asks again whether the network is up, because an outage may have begun during the wait.
    if (!this.isUp || this.happens(0.1)) return fail();
    const { method = 'get', url = '', data } = config;
    const { status, data: content } = this.happens(0.1)
      ? { status: 503, data: null }
      : this.ask(method, url.replace(getApiBaseUrl(), ''), data && JSON.parse(data));
    await wait();
    if (!this.isUp || this.happens(0.15)) return fail();
    const response = { status, data: { data: content }, statusText: '', headers: {}, config } as AxiosResponse;
    // A refusal carries its response with the status, while a lost request has none, so the till
    // can tell the two apart as with a real network.
    return status < 300 ? response : Promise.reject(new AxiosError(`${status}`, '', config, null, response));
  };

  async start(): Promise<void> {
    // New entries over the same disk: cutting them off later ends this machine's writing without
    // touching what is stored.
    const entries = memoryEntries(this.disk, systemClock, 10);
    // Belongs to this start alone, so a dead store stays dead while its successor runs.
    let isDead = false;
    /** What a dead machine had under way goes no further. */
    const plug: Middleware = () => (next) => (action) => (isDead ? new Promise(() => {}) : next(action));
    const till = makeStore({
      entries,
      middlewares: [plug, ...middlewares],
      afterPaint: (run) => void setTimeout(run, 8),
      log: () => {},
      report: () => {},
    });
    this.till = till;
    // First no action gets through, then nothing more reaches the disk, and then the store stops.
    // What stopping might still set off can't be saved any more.
    this.pullPlug = () => {
      isDead = true;
      entries.cut();
      till.stop();
    };
    // These places are shared by the whole program, so they have to point to the new store and
    // transport before it restores its state and goes online.
    holdStore(till);
    setTransport(this.answer);
    setKeyValueEntries(memoryEntries(new Map()));
    setLogPlace({ files: noLogFiles, describeDevice: async () => ({}) });
    await till.restore();
    this.goOnline();
  }

  private goOnline(): void {
    // The network has to work before the till is told, since the news may set off requests at
    // once.
    this.isUp = true;
    this.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
    this.till.dispatch(dataReload());
  }

  private async outage(): Promise<void> {
    this.isUp = false;
    if (this.dice.happens(0.3)) {
      this.pullPlug();
      // Whether these sales were written can't be known from here. Setting "maybe" in the same
      // breath as the power cut keeps a late answer about saving from making them certain.
      for (const sale of this.sales) if (!sale.isStored) sale.isStored = 'maybe';
      await pass(500);
      await this.start();
      return;
    }
    this.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
    // Up to eight steps of work without a line, so shifts can begin and end and sales pile up
    // before the till is online again.
    for (let step = this.dice.between(0, 8); step > 0; step -= 1) await this.step();
    this.goOnline();
  }

  private record(fields: Partial<ShiftRecord>): ShiftRecord {
    const base = { currency: 'EUR', userGid: 1, cashpointId: 1, salepointId: 1 } as ShiftRecord;
    // An empty change to the base fills in the figures of a shift without sales; the given fields
    // come last and win, also over the time of opening.
    return { ...shiftChange(base, {}), opened: actionTime(), ...fields };
  }

  private open(vxUserId: number, isPosShift: boolean): void {
    const { offline, shifts } = this.state;
    // The till's shift gets the next number even offline, a waiter's only with a line. With the
    // counter at 4 a till shift gets 5, and a waiter's shift begun in an outage gets 0.
    const shiftNo = isPosShift || offline.online ? shifts.shiftCounter + 1 : 0;
    this.till.dispatch(openShift(this.record({ shiftNo, vxUserId, isPosShift }), !offline.online));
  }

  private close(shift: ShiftRecord): void {
    // The time of opening is taken from the shift, or the record would carry the present time as
    // its beginning.
    const { shiftNo, vxUserId, isPosShift, opened } = shift;
    void this.till.dispatch(
      handleCloseShift(this.record({ shiftNo, vxUserId, isPosShift, opened, closed: actionTime() })),
    );
  }

  private load(): void {
    // A failed load is part of a bad evening and must not end the test as an unhandled rejection.
    this.till.dispatch(loadShifts()).catch(() => {});
  }

  /**
   * Takes the same arguments as closing, so that a step can call either by name. The shift itself
   * isn't needed, because the selector finds the shifts in which a sale of this waiter counts.
   */
  private sell(_shift: ShiftRecord, vxUserId: number): void {
    const { dice, till, sales } = this;
    const sale: Sale = { mark: sales.length + 1, sum: dice.between(-500, 2000) / 100, isStored: false };
    sales.push(sale);
    const isTip = dice.happens(0.2);
    const shift = selectShiftsOfSale(this.state, vxUserId).map((each) =>
      shiftChange(each, {
        sale: isTip ? 0 : sale.sum,
        shiftPayments: [{ shiftNo: each.shiftNo, paymentTypeId: sale.mark, saleAmount: sale.sum }],
      }),
    );
    if (isTip) till.dispatch(changeShifts(shift));
    else {
      till.dispatch({ type: 'Payment/CONFIRM', invoiceNo: 1, params: {} as InvoicePayment, paymentTime: '', shift });
      till.dispatch(startShiftSync());
    }
    till.saved().then(() => {
      // "maybe" counts as set here and is left alone, so a sale caught by a power cut doesn't
      // become certain afterwards.
      if (!sale.isStored) sale.isStored = true;
    });
  }

  async step(): Promise<void> {
    const { dice } = this;
    const vxUserId = dice.pick(WAITERS) as number;
    const posShift = selectPosShift(this.state);
    const own = selectWaiterShift(this.state, vxUserId);
    // Without a till shift that one is opened first, then the waiter's own, so sales begin when
    // both are there. After that 18 of 20 steps on average are sales, one closes a shift and one
    // loads.
    if (!posShift) this.open(vxUserId, true);
    else if (!own) this.open(vxUserId, false);
    else this[dice.weighted({ sell: 18, close: 1, load: 1 })](dice.happens(0.5) ? own : posShift, vxUserId);
    // In four of ten cases the next step follows within 30 ms, often while a request or the saving
    // of the last one is still under way.
    await pass(dice.happens(0.4) ? dice.between(0, 30) : dice.between(30, 6000));
  }

  async play(steps: number): Promise<void> {
    await this.start();
    for (let step = 0; step < steps; step += 1) {
      await this.step();
      if (this.dice.happens(0.1)) await this.outage();
    }
    this.isBad = false;
    // Long enough for waiting retries to come round once the network behaves; after that the till
    // loads the shifts so that its list can be compared with the office's.
    await pass(150_000);
    this.goOnline();
    await pass(10_000);
    this.load();
    await pass(5000);
    // The last store is stopped so that it doesn't go on working during the checks; its state can
    // still be read.
    this.pullPlug();
  }
}

/**
 * Sums of fractions are slightly off, so 0.1 + 0.2 is compared as 30 cents.
 */
const inCents = (sum: number): number => Math.round(sum * 100);
const figures = (shifts: readonly ShiftRecord[]) =>
  shifts
    .map(({ shiftNo, isPosShift, sale, shiftPayments }) => {
      const taken = shiftPayments.reduce((sum, { saleAmount }) => sum + saleAmount, 0);
      return { shiftNo, isPosShift, sale: inCents(sale), taken: inCents(taken) };
    })
    .toSorted((a, b) => a.shiftNo - b.shiftNo);

test.each([1, 2, 3, 4, 5, 6])(
  'evening %i: each sale counts once in the shifts of the waiter and the till',
  async (seed) => {
    const evening = new Evening(seed);
    await evening.play(120);
    const { shifts, shiftsToSend } = evening.state.shifts;
    expect(shiftsToSend).toEqual([]);
    const stored = evening.office.tables.all('shifts').map(({ shift }) => shift as ShiftRecord);
    // The till lists the open shifts, so the closed ones at the office are left out here; the
    // check of the sales below takes them in.
    expect(figures(shifts)).toEqual(figures(stored.filter(({ closed }) => !closed)));
    // A sale has to be found once among the waiters' shifts and once among the till's, so the two
    // kinds are added up apart.
    for (const isPosShift of [true, false]) {
      const sums = new Map<number | null, number>();
      for (const { paymentTypeId, saleAmount } of stored
        .filter((shift) => shift.isPosShift === isPosShift)
        .flatMap(({ shiftPayments }) => shiftPayments)) {
        sums.set(paymentTypeId, (sums.get(paymentTypeId) ?? 0) + saleAmount);
      }
      // A sale of 12.50 counted twice gives 25 and is wrong in either case. Being absent is
      // allowed only for "maybe", and one that did survive must have its exact sum.
      const wrong = evening.sales.filter(({ mark, sum, isStored }) =>
        isStored === 'maybe' ? sums.has(mark) && sums.get(mark) !== sum : sums.get(mark) !== sum,
      );
      expect(wrong).toEqual([]);
    }
  },
);
