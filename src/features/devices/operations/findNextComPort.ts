import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';

const numberOf = (name: string): number => Number(name.replace(/\D/g, ''));

/** The serial port behind the given one, and behind the last the first: for trying one after the other. */
export async function findNextComPort(current: string): Promise<string | null> {
  try {
    const ports = (await hostApi?.hardware.printer.listComPorts()) ?? [];
    const paths = ports.map(({ path }) => path).toSorted((a, b) => numberOf(a) - numberOf(b));
    return paths.find((path) => numberOf(path) > numberOf(current)) ?? paths[0] ?? null;
  } catch (error) {
    void addPosLog(`findNextComPort error: ${messageOf(error)}`);
    return null;
  }
}
