/*
 * Reads the device's memory, logs the figures and keeps the latest result for the screen that
 * shows it. Starting checks at once, then every five minutes and whenever the system warns; all
 * three ways end in the same check. One shared instance is exported, and creating it starts
 * nothing.
 */
import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { composeDeviceStatisticLog } from '@/core/log/deviceLog';
import { deviceService } from '@/core/platform/deviceService';
import type { Clock, TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';

const PAUSE_BETWEEN_CHECKS = 300_000;

export interface MemoryCheck {
  timestamp: number;
  /** Percent, with two decimals. */
  memoryUsagePercentage: string;
}

const inGigabytes = (bytes: number): string => `${(bytes / 1024 ** 3).toFixed(2)} GB`;

/** Writes the till's memory use to its diary: one that runs for weeks must not grow until it dies. */
export class MemoryMonitor {
  /**
   * Holds the function that ends the subscription, not the listener itself; stopMonitoring calls
   * it.
   */
  memoryWarningListener: (() => void) | null = null;
  memoryCheckInterval: TimerId | null = null;
  lastMemoryCheck: MemoryCheck | null = null;
  /**
   * A fraction, while the logged share is in percent, hence the factor 100 where they are
   * compared.
   */
  memoryThreshold = 0.85;

  constructor(private readonly clock: Clock = systemClock) {}

  /** Gives the first check. */
  startMonitoring(): Promise<void> {
    // Subscribes once however often it is started. A device without such warnings leaves null
    // here.
    this.memoryWarningListener ??=
      deviceService().onMemoryWarning?.(() => {
        void addPosLog('====== Memory warning received from system ======');
        void this.checkMemoryUsage();
      }) ?? null;
    if (this.memoryCheckInterval === null) this.scheduleCheck();
    return this.checkMemoryUsage();
  }

  stopMonitoring(): void {
    this.memoryWarningListener?.();
    this.memoryWarningListener = null;
    this.clock.clearTimeout(this.memoryCheckInterval);
    this.memoryCheckInterval = null;
  }

  async checkMemoryUsage(): Promise<void> {
    try {
      const { total, used } = await deviceService().memory();
      const share = ((used / total) * 100).toFixed(2);
      const { info } = composeDeviceStatisticLog('Memory Usage Check', 'MEMORY_USAGE', {
        totalMemory: inGigabytes(total),
        freeMemory: inGigabytes(total - used),
        usedMemory: inGigabytes(used),
        usagePercentage: `${share}%`,
      });
      void addPosLog(`Memory Usage: ${JSON.stringify(info)}`);
      // Compares the rounded share: 85.004 becomes 85.00 and does not count as high, 85.01 does.
      if (Number(share) > this.memoryThreshold * 100) {
        void addPosLog(`====== High memory usage detected: ${share}% ======`);
      }
      // Set last, so a check that fails keeps the earlier result.
      this.lastMemoryCheck = { timestamp: this.clock.now(), memoryUsagePercentage: share };
    } catch (error) {
      void addPosLog(`Error checking memory usage: ${messageOf(error)}`);
    }
  }

  getLastMemoryCheck = (): MemoryCheck | null => this.lastMemoryCheck;

  private scheduleCheck(): void {
    this.memoryCheckInterval = this.clock.setTimeout(() => {
      // Sets the next timer before checking, so a slow or failed check can't break the chain, and
      // the field holds the timer that stopMonitoring has to clear.
      this.scheduleCheck();
      void this.checkMemoryUsage();
    }, PAUSE_BETWEEN_CHECKS);
  }
}

export const memoryMonitor = new MemoryMonitor();
