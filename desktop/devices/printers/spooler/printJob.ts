import type { PrintQueue, Reading, Spooler } from './winspool';
import { INSUFFICIENT_BUFFER, INVALID_PARAMETER, INVALID_PRINTER_NAME, NOT_FOUND } from './winspool';

/** The page knows by these words that another attempt won't help, or would print twice. */
const NOT_AVAILABLE = 'DRV_PRINTER_NOT_AVAILABLE';
const MAY_STILL_PRINT = 'DRV_JOB_MAY_STILL_PRINT';

const [LOOK_EVERY, LONGEST_STANDSTILL, LONGEST] = [150, 5000, 30_000];

const fail = (text: string): never => {
  throw new Error(`drvPrinter: ${text}`);
};

const statusText = (status: number): string => `0x${status.toString(16).padStart(8, '0')}`;

type Problems = readonly [bits: number, text: string][];

const problemOf = (status: number, problems: Problems): string | undefined =>
  problems.find(([bits]) => status & bits)?.[1];

const PRINTER_PROBLEMS: Problems = [
  [0x800080, 'the printer is offline'],
  [0x10, 'the printer is out of paper'],
  [0x1, 'the print queue is paused'],
];
const PRINTER_ERRORS = 0x74084e;
const WORKS_OFFLINE = 0x400;

const JOB_PROBLEMS: Problems = [
  [0x20, 'the printer is offline'],
  [0x40, 'the printer is out of paper'],
  [0x400, 'the printer needs attention'],
  [0x200, 'the queue is blocked'],
  [0x2, 'the spooler reported an error'],
];
const JOB_IS_OVER = 0x184;
const JOB_IS_PRINTING = 0x10;
const JOB_GOES_ON = 0x1018;

/** One paper on its way through a Windows print queue. */
class PrintJob {
  constructor(
    private readonly spooler: Spooler,
    private readonly queue: PrintQueue,
  ) {}

  /** Settles when it has come out. */
  async print(bytes: Uint8Array): Promise<void> {
    let isHandedOver = false;
    try {
      this.refuse();
      const job = this.handOver(bytes);
      isHandedOver = true;
      await this.follow(job).catch((error: Error) => this.recall(job, error));
    } finally {
      if (!isHandedOver) this.queue.abort();
      this.queue.close();
    }
  }

  /** Nothing is sent to a printer that says beforehand that it won't print. */
  private refuse(): void {
    const state = this.read((into) => this.queue.readPrinter(6, into), 4);
    if (!(state instanceof Buffer)) return;
    const status = state.readUInt32LE();
    const record = this.read((into) => this.queue.readPrinter(2, into), 1024);
    const attributes = record instanceof Buffer ? record.readUInt32LE(this.spooler.places.printerAttributes) : 0;
    const isOffline = attributes & WORKS_OFFLINE ? 'the printer is offline' : undefined;
    const problem = isOffline ?? problemOf(status, PRINTER_PROBLEMS);
    if (problem) fail(problem);
    if (status & PRINTER_ERRORS) fail(`the printer reports an error (${statusText(status)})`);
  }

  private handOver(bytes: Uint8Array): number {
    const { queue } = this;
    const job = queue.startDocument('VX5 receipt') || this.failedCall('StartDocPrinter');
    if (!queue.startPage()) this.failedCall('StartPagePrinter');
    const written = queue.write(bytes) ?? this.failedCall('WritePrinter');
    if (written < bytes.length) fail(`short write, ${written} of ${bytes.length} bytes`);
    if (!queue.endPage()) this.failedCall('EndPagePrinter');
    if (!queue.endDocument()) this.failedCall('EndDocPrinter');
    return job;
  }

  private failedCall(name: string): never {
    return fail(`${name} failed (win32 ${this.spooler.lastError()})`);
  }

  private async follow(job: number): Promise<void> {
    const start = Date.now();
    let [deadline, last, hadProblem] = [start + LONGEST_STANDSTILL, -1, false];
    for (;;) {
      const status = this.statusOf(job);
      if (status === null || status & JOB_IS_OVER) return;
      const problem = problemOf(status, JOB_PROBLEMS);
      // Some printers report one for a moment whenever a paper begins.
      if (problem && hadProblem) fail(`${problem} (job status ${statusText(status)})`);
      hadProblem = !!problem;
      const now = Date.now();
      if (status & JOB_GOES_ON || status !== last) deadline = now + LONGEST_STANDSTILL;
      last = status;
      if (now >= deadline || now - start >= LONGEST) {
        fail(`the printer did not finish the receipt (job status ${statusText(status)})`);
      }
      await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY));
    }
  }

  /** It is going to be tried again: what still lies in the queue mustn't come out as well. */
  private recall(job: number, { message }: Error): never {
    let status = 0;
    try {
      status = this.statusOf(job) ?? 0;
    } catch {
      // Then it is taken out unseen.
    }
    if (status & JOB_IS_PRINTING) {
      const text = 'the printer had started it, so part of the receipt may still come out';
      throw new Error(`${message} — ${text} ${MAY_STILL_PRINT}`);
    }
    if (this.queue.deleteJob(job)) throw new Error(message);
    const text = `and the job could not be recalled (win32 ${this.spooler.lastError()}), so it may still print`;
    throw new Error(`${message} — ${text} ${MAY_STILL_PRINT}`);
  }

  /** Nothing once the spooler has forgotten the job. */
  private statusOf(job: number): number | null {
    const record = this.read((into) => this.queue.readJob(job, into), 1024);
    if (record instanceof Buffer) return record.readUInt32LE(this.spooler.places.jobStatus);
    if (record === INVALID_PARAMETER || record === NOT_FOUND) return null;
    if (record !== INSUFFICIENT_BUFFER) return fail(`cannot read the print job (win32 ${record})`);
    return fail('cannot read the print job (the spooler kept asking for a larger buffer)');
  }

  /** A record of the spooler's, which says itself how long it is; else the number of the error. */
  private read(call: (into: Buffer) => Reading, length: number): Buffer | number {
    let into = Buffer.alloc(length);
    for (let attempt = 0; attempt < 4; attempt += 1) {
      const { isDone, needed } = call(into);
      if (isDone) return into;
      const error = this.spooler.lastError();
      if (error !== INSUFFICIENT_BUFFER || needed <= into.length) return error;
      into = Buffer.alloc(needed);
    }
    return INSUFFICIENT_BUFFER;
  }
}

/** Prints bytes as they are through the system's driver; settles when the paper is out. */
export async function printThroughSpooler(spooler: Spooler, name: string, bytes: Uint8Array): Promise<void> {
  const queue = spooler.open(name);
  if (queue) return new PrintJob(spooler, queue).print(bytes);
  const error = spooler.lastError();
  if (error === INVALID_PRINTER_NAME) return fail(`no print queue named "${name}" ${NOT_AVAILABLE}`);
  return fail(`cannot open "${name}" (win32 ${error})`);
}
