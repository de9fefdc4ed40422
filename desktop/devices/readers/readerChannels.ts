import type { Host } from '../../host';
import type { ComPorts } from '../serial/comPorts';
import { DistanceReader } from './distanceReader';

type ReaderHost = Pick<Host, 'table' | 'send' | 'beforeQuit'>;

export function answerDistanceReaderRequests(host: ReaderHost, ports: ComPorts): void {
  const reader = new DistanceReader(ports, host);
  const done = { success: true } as const;
  host.table.handle('hardware:distanceReader:start', ([{ device }]) => reader.start(device).then(() => done));
  host.table.handle('hardware:distanceReader:stop', () => reader.stop().then(() => done));
  host.table.handle('hardware:distanceReader:getStatus', () => ({ ...done, status: reader.status }));
  host.beforeQuit(() => reader.stop());
}
