/*
 * Runs `printThroughSpooler` against an imitation of the Windows spooler and compares both the
 * final message and the calls that reached the queue. `windows` builds the imitation from a few
 * status numbers, and `print` sends nine bytes through it on fake timers. `calls` and `lastError`
 * are shared by the whole file: the first is emptied before each test, the second set whenever
 * `windows` is called.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { printThroughSpooler } from './printJob';
import type { PrintQueue, Reading, Spooler } from './winspool';

const PRINTING = 0x10;
const PRINTED = 0x80;
const OFFLINE = 0x20;

interface Windows {
  /** Of the printer, before anything is sent. */
  status?: number;
  attributes?: number;
  /** Of the job, one for each look; the last one stays. Nothing for a job that has gone. */
  job?: (number | null)[];
  canDelete?: boolean;
  openError?: number;
}

let calls: string[];

/**
 * Follows the spooler's way with buffers: one that is too small gets error 122 and the needed
 * length, and the caller is expected to come back with a larger one.
 */
function record(length: number, place: number, value: number, into: Buffer): Reading {
  if (into.length < length) {
    lastError = 122;
    return { isDone: false, needed: length };
  }
  into.writeUInt32LE(value, place);
  return { isDone: true, needed: length };
}

let lastError: number;

function windows({ status = 0, attributes = 0, job = [PRINTING, PRINTED], canDelete = true, openError }: Windows) {
  const looks = [...job];
  const note = (what: string) => {
    calls.push(what);
    return true;
  };
  const queue: PrintQueue = {
    close: () => void note('close'),
    startDocument: () => 7,
    startPage: () => true,
    write(bytes) {
      note(`write ${bytes.length}`);
      return bytes.length;
    },
    endPage: () => true,
    endDocument: () => true,
    abort: () => void note('abort'),
    // The 4 bytes of level 6 fit at once, while the 5000 of the other level exceed the first
    // buffer of 1024, so reading the attributes takes a second call.
    readPrinter: (level, into) => (level === 6 ? record(4, 0, status, into) : record(5000, 104, attributes, into)),
    readJob: (_, into) => {
      const look = looks.length > 1 ? looks.shift() : looks[0];
      if (typeof look === 'number') return record(2000, 56, look, into);
      // Error 87 tells `statusOf` that the job is gone, which `follow` takes for a finished print.
      lastError = 87;
      return { isDone: false, needed: 0 };
    },
    // A refused deletion leaves `lastError` as it was, so the message about a job that stands
    // still carries the 122 of the last read with too small a buffer.
    deleteJob: () => canDelete && note('delete'),
  };
  lastError = openError ?? 5;
  const spooler: Spooler = {
    lastError: () => lastError,
    open: () => (openError ? null : queue),
    names: () => [],
    places: { jobStatus: 56, printerAttributes: 104 },
  };
  return spooler;
}

beforeEach(() => {
  vi.useFakeTimers();
  calls = [];
});
afterEach(() => void vi.useRealTimers());

async function print(machine: Windows): Promise<string> {
  // Both outcomes are handled before the clock moves, so a rejection during the advance is never
  // left unhandled.
  const outcome = printThroughSpooler(windows(machine), 'Receipts', new Uint8Array(9)).then(
    () => 'printed',
    (error: Error) => error.message,
  );
  // Longer than the 30 seconds that `follow` grants a job at most, so the outcome is settled by
  // now. A job standing still at status 0 gives up after about 5 seconds.
  await vi.advanceTimersByTimeAsync(40_000);
  return outcome;
}

const STARTED = 'the printer had started it, so part of the receipt may still come out DRV_JOB_MAY_STILL_PRINT';

// `abort` belongs to jobs refused before they were handed over, and `delete` to those recalled
// afterwards. Status 0x30 includes the printing bit 0x10, so that job is not deleted. A queue that
// didn't open gets no calls, not even `close`.
it.each<[string, Windows, string, string[]]>([
  ['a job that ends', {}, 'printed', ['write 9', 'close']],
  ['a job that the spooler has forgotten', { job: [PRINTING, null] }, 'printed', ['write 9', 'close']],
  ['a moment without the printer', { job: [OFFLINE, PRINTING, PRINTED] }, 'printed', ['write 9', 'close']],
  [
    'a printer that goes off',
    { job: [PRINTING, OFFLINE] },
    'drvPrinter: the printer is offline (job status 0x00000020)',
    ['write 9', 'delete', 'close'],
  ],
  [
    'a printer that stops halfway',
    { job: [PRINTING, PRINTING + OFFLINE] },
    `drvPrinter: the printer is offline (job status 0x00000030) — ${STARTED}`,
    ['write 9', 'close'],
  ],
  [
    'a job that stands still and can’t be recalled',
    { job: [0], canDelete: false },
    'drvPrinter: the printer did not finish the receipt (job status 0x00000000) — and the job could not be recalled (win32 122), so it may still print DRV_JOB_MAY_STILL_PRINT',
    ['write 9', 'close'],
  ],
  ['no paper', { status: 0x10 }, 'drvPrinter: the printer is out of paper', ['abort', 'close']],
  ['a queue set to work offline', { attributes: 0x400 }, 'drvPrinter: the printer is offline', ['abort', 'close']],
  ['an open door', { status: 0x400000 }, 'drvPrinter: the printer reports an error (0x00400000)', ['abort', 'close']],
  ['no such queue', { openError: 1801 }, 'drvPrinter: no print queue named "Receipts" DRV_PRINTER_NOT_AVAILABLE', []],
  ['a queue of somebody else', { openError: 5 }, 'drvPrinter: cannot open "Receipts" (win32 5)', []],
])('%s', async (_, machine, outcome, done) => {
  expect(await print(machine)).toBe(outcome);
  expect(calls).toEqual(done);
});
