import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import type { LinkedDevice } from '../../../bridge/records';
import type { SpoolerAnswer, SpoolerTask } from './spoolerThread';

/** Beside the built host. */
const THREAD = new URL('./spooler.mjs', import.meta.url);

/** An ending process waits for its threads, and until then the till couldn't be started again. */
const endAtOnce = (): void => void process.kill(process.pid, 'SIGKILL');

/**
 * Printers behind a Windows driver. The spooler's functions don't come back for half a minute when a printer elsewhere
 * is off, so each paper has a thread of its own, and each print queue one paper at a time.
 */
export class SpoolerPrinters {
  private readonly busy = new Set<string>();

  constructor(
    private readonly platform: string,
    private readonly thread = THREAD,
  ) {}

  async print({ deviceInfo }: LinkedDevice, bytes: Uint8Array): Promise<true> {
    this.requireWindows();
    const queue = deviceInfo?.trim();
    if (!queue) throw new Error('drvPrinter: no Windows printer name in deviceInfo DRV_PRINTER_NOT_AVAILABLE');
    if (this.busy.has(queue)) throw new Error(`drvPrinter: "${queue}" is still busy with another receipt`);
    await this.run(queue, { paper: { queue, bytes } });
    return true;
  }

  async names(): Promise<string[]> {
    this.requireWindows();
    return this.run('', {});
  }

  private async run(queue: string, task: Omit<SpoolerTask, 'program'>): Promise<string[]> {
    const workerData: SpoolerTask = { ...task, program: process.argv[1] };
    // It has nothing to say, and a program without a console nothing to say it on.
    const worker = new Worker(this.thread, { workerData, stdout: true, stderr: true });
    this.busy.add(queue);
    process.on('exit', endAtOnce);
    try {
      const [answer] = (await once(worker, 'message')) as [SpoolerAnswer];
      if ('error' in answer) throw new Error(answer.error);
      return answer.names;
    } finally {
      this.busy.delete(queue);
      process.removeListener('exit', endAtOnce);
      void worker.terminate();
    }
  }

  private requireWindows(): void {
    if (this.platform !== 'win32') throw new Error('DRV_PRINTING_WINDOWS_ONLY');
  }
}
