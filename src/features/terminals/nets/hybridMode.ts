/*
 * Reads and switches the terminal's hybrid mode, and turns a failure of either call into a logged
 * false, so callers needn't catch anything.
 */
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { nets } from './netsTerminal';

/** False also where nobody can tell. */
async function orOff(what: string, ask: () => Promise<{ isEnabled: boolean }>): Promise<boolean> {
  try {
    // Awaited inside the try: a promise handed on as it is would reject past the catch.
    return (await ask()).isEnabled;
  } catch (error) {
    void addPosErrorLog(`NetsTerminal::${what} ERROR: ${messageOf(error)}`);
    return false;
  }
}

export const getHybridModeStatusRequest = (): Promise<boolean> =>
  orOff('getHybridModeStatusRequest', async () => nets().getHybridModeStatusRequest());

/** Gives what the terminal made of it. */
export const toggleHybridModeStatusRequest = (isEnabled: boolean): Promise<boolean> =>
  orOff('toggleHybridModeStatusRequest', async () => nets().toggleHybridModeRequest(isEnabled));
