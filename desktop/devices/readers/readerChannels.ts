import type { Host } from '../../host';
import type { ComPorts } from '../serial/comPorts';
import { DistanceReader } from './distanceReader';
import { IdCardReader } from './idCardReader';

type ReaderHost = Pick<Host, 'table' | 'send' | 'beforeQuit'>;

const done = { success: true } as const;

export function answerDistanceReaderRequests(host: ReaderHost, ports: ComPorts): void {
  const reader = new DistanceReader(ports, host);
  host.table.handle('hardware:distanceReader:start', ([{ device }]) => reader.start(device).then(() => done));
  host.table.handle('hardware:distanceReader:stop', () => reader.stop().then(() => done));
  host.table.handle('hardware:distanceReader:getStatus', () => ({ ...done, status: reader.status }));
  host.beforeQuit(() => reader.stop());
}

export function answerIdCardRequests(host: ReaderHost): void {
  const reader = new IdCardReader(host);
  host.table.handle('hardware:idCardReader:start', () => reader.start().then(() => done));
  host.table.handle('hardware:idCardReader:stop', () => reader.stop().then(() => done));
  host.table.handle('hardware:idCardReader:getStatus', () => ({ ...done, status: reader.status }));
  host.table.handle('hardware:idCardReader:readCard', async () => ({ ...done, data: await reader.readCard() }));
  host.beforeQuit(() => reader.stop());
}
