import { TERMINAL_ERROR } from '@/core/constants/codes';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import type { Device } from '@/features/devices/types';
import { cardTerminal } from './cardTerminal';
import type { IdCardClient } from './ecr/idCard';

/** What a terminal is at; it takes no payment meanwhile. */
const underWay = perStore(() => ({ reading: null as Promise<unknown> | null }));

/** Has a terminal read an identity card, until `stopped` fires. It settles once the terminal is free again. */
export const readIdCardAt =
  (device: Device | undefined, stopped: AbortSignal): ThunkAction<Promise<IdCardClient>> =>
  async (dispatch) => {
    const read = device && cardTerminal(device.deviceId)?.readIdCard;
    if (!read) throw new Error('Id card reader not found!');
    // Somebody has closed a reading and opens the next one while the terminal still ends the first.
    await untilIdCardIsRead();
    if (stopped.aborted) throw new Error(TERMINAL_ERROR.cancel);
    // What comes after the end of the reading would stop whatever the terminal does then.
    const control = new AbortController();
    const stop = () => control.abort();
    stopped.addEventListener('abort', stop);
    const reading = dispatch(read(device, control.signal));
    underWay().reading = reading;
    try {
      return await reading;
    } finally {
      stopped.removeEventListener('abort', stop);
      if (underWay().reading === reading) underWay().reading = null;
    }
  };

/** A terminal that doesn't stop says so itself. */
const LONGEST = 6000;

/** A payment that begins while a reading is being stopped would be stopped with it. */
export const untilIdCardIsRead = async (): Promise<void> => {
  const { reading } = underWay();
  if (!reading) return;
  await withTimeLimit(LONGEST, () => reading).catch(() => {});
  // A terminal that never says that it has stopped holds up one guest, and not all who come after.
  if (underWay().reading === reading) underWay().reading = null;
};
