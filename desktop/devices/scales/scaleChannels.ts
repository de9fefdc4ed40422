import type { Host } from '../../host';
import type { ComPorts } from '../serial/comPorts';
import { ComScales } from './comScales';

export function answerScaleRequests(host: Pick<Host, 'table' | 'beforeQuit'>, ports: ComPorts): void {
  const scales = new ComScales(ports);
  host.table.handle('hardware:comScale:readWeight', async ([{ device }]) => ({
    success: true,
    data: await scales.read(device),
  }));
  host.table.handle('hardware:comScale:primeStream', ([{ device }]) => scales.prime(device));
  host.beforeQuit(() => scales.close());
}
