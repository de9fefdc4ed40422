import { parentPort, workerData } from 'node:worker_threads';
import { printThroughSpooler } from './printJob';
import type { Spooler } from './winspool';
import { loadSpooler } from './winspool';

/** What one thread is started for: a paper for a print queue, or without one the names of the queues. */
export interface SpoolerTask {
  /** The till's program, beside which its libraries lie. */
  program: string | undefined;
  paper?: { queue: string; bytes: Uint8Array };
}

export type SpoolerAnswer = { names: string[] } | { error: string };

function load(): Spooler {
  try {
    return loadSpooler();
  } catch (error) {
    const reason = (error as Error).message;
    throw new Error(`drvPrinter: cannot load the Windows spooler (${reason}) DRV_PRINTER_NOT_AVAILABLE`);
  }
}

async function work({ program, paper }: SpoolerTask): Promise<SpoolerAnswer> {
  if (program) process.argv[1] = program;
  try {
    const spooler = load();
    if (!paper) return { names: spooler.names() };
    await printThroughSpooler(spooler, paper.queue, paper.bytes);
    return { names: [paper.queue] };
  } catch (error) {
    return { error: (error as Error).message };
  }
}

void work(workerData).then((answer) => parentPort?.postMessage(answer));
