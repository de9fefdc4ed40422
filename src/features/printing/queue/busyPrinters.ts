import { addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { TimerId } from '@/core/utils/clock';

/** A way to a printer that never ends must not keep the printer for ever. */
const LONGEST = 10_000;

const busyPrinters = perStore(() => new Map<string, TimerId>());

/** Takes a printer for one paper, and gives the function that frees it; nothing while another is still coming out. */
export function acquirePrinter(key: string, longest: number = LONGEST): (() => void) | null {
  const busy = busyPrinters();
  if (busy.has(key)) {
    void addPosLog(`Attempting to print to ${key}, but printer is still busy!`);
    return null;
  }
  const timer = setTimeout(() => free(), longest);
  const free = (): void => {
    clearTimeout(timer);
    if (busy.get(key) === timer) busy.delete(key);
  };
  busy.set(key, timer);
  return free;
}
