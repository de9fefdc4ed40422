import { hasStore, perStore, store } from '@/core/store/holder';
import { getConfigCaseInsensitive } from '@/core/utils/config';
import type { PosConfigEntry } from '@/features/config/types';
import type { LoggerPlace } from './LoggerService';
import { LoggerService } from './LoggerService';
import type { LogLevel } from './levels';
import { LogLevels } from './levels';
import { defaultLogPlace } from './logPlace';

interface Front {
  place: LoggerPlace;
  service: LoggerService | null;
  creating: Promise<void> | null;
  /** The service made last, also when it failed: its waiting lines go to the next one. */
  last: LoggerService | null;
  /** Without a place to write, not every line looks for one anew. */
  tryAgainAt: number;
}

const PAUSE_AFTER_FAILURE = 10_000;

let early: Front | null = null;

/** Lines are written before there is a store; the first store goes on with that log. */
const front = perStore((): Front => {
  const made = early ?? { place: defaultLogPlace(), service: null, creating: null, last: null, tryAgainAt: 0 };
  early = hasStore() ? null : made;
  return made;
});

/** A simulated till keeps its log elsewhere. */
export function setLogPlace(place: LoggerPlace): void {
  Object.assign(front(), { place, service: null, creating: null, tryAgainAt: 0 });
}

const configuredLevel = (): PosConfigEntry | null =>
  hasStore() ? getConfigCaseInsensitive(store.getState().config?.config, 'vx5poswaiter_loglevel') : null;

async function start(log: Front, service: LoggerService): Promise<void> {
  try {
    await service.init();
    service.setLogLevel(configuredLevel());
  } catch (error) {
    console.warn(`There is no local log: ${error}`);
    if (log.service === service) log.service = null;
    log.tryAgainAt = Date.now() + PAUSE_AFTER_FAILURE;
  }
}

/** One at a time, and in its place before it has begun: whatever it calls may log. */
export function createLoggerService(): Promise<void> {
  const log = front();
  if (log.creating) return log.creating;
  const service = new LoggerService(log.place);
  service.logRows = log.last?.logRows.splice(0) ?? [];
  log.last = service;
  log.service = service;
  const creating = start(log, service).finally(() => {
    if (log.creating === creating) log.creating = null;
  });
  log.creating = creating;
  return creating;
}

export function loggerService(): LoggerService | null {
  return front().service;
}

/** A line of the till's diary. Nobody needs to wait for it, and it never fails; `debugOnly` ones need the debug level. */
export async function addPosLog(message: string, debugOnly = false, level: LogLevel = LogLevels.INFO): Promise<void> {
  try {
    const log = front();
    if (!log.service && Date.now() >= log.tryAgainAt) void createLoggerService();
    (log.service ?? log.last)?.addLog(message, level, debugOnly);
  } catch (error) {
    console.warn('A line was not logged:', error);
  }
}

export const addPosErrorLog = (message: string, debugOnly = false): Promise<void> =>
  addPosLog(message, debugOnly, LogLevels.ERROR);

export const AppLogger = { log: addPosLog, error: addPosErrorLog };

export const setLoggerServiceLogLevel = (entry: PosConfigEntry | null | undefined): void =>
  loggerService()?.setLogLevel(entry);

export const isDebugLogEnabled = (): boolean => loggerService()?.isDebugEnabled() ?? false;

export const getLogsPath = (): string => loggerService()?.getLogsDirPath() ?? '';
