import { addPosLog } from '@/core/log/appLogger';
import { afterPaint } from '@/core/platform/afterPaint';
import { reportMessage } from '@/core/platform/crashReports';
import type { StoreSetup, TillStore } from '@/core/store/createTillStore';
import { createTillStore } from '@/core/store/createTillStore';
import { systemClock } from '@/core/utils/clock';
import { tellDiskTrouble } from './diskTrouble';
import { untilFirstScreen } from './firstScreen';
import { middlewares } from './middlewares';
import { maySend, senders } from './outbox';
import { keptSlices } from './persistence';
import { reducers } from './reducers';
import { tillDisk } from './tillDisk';

/**
 * The store of one till, empty until `restore` has brought back what its disk holds. The page makes one; a simulation
 * makes several, and hands in the clock, the disk and whatever else is to be its own.
 */
export const makeStore = (own: Partial<StoreSetup> = {}): TillStore =>
  createTillStore({
    reducers,
    middlewares,
    senders,
    maySend,
    kept: keptSlices,
    entries: tillDisk,
    clock: systemClock,
    afterPaint,
    log: (text) => void addPosLog(text),
    tellTrouble: tellDiskTrouble,
    untilDrawn: untilFirstScreen,
    report: reportMessage,
    ...own,
  });
