import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { byPlace } from '@/features/printing/layout/defaults/lines';
import { paperText } from '../backoffice/paper';
import { scanPicture } from '../backoffice/scanner';
import { plugIn } from '../backoffice/serialDevice';
import { startBackOffice } from '../backoffice/server';
import { Till } from './till';
import { Waiter } from './waiter';

const RECEIPT_PRINTER = 14;
const GUEST_RECEIPT = '0-1';

it('draws receipts for a printer that lacks the letters, with a code that scanners read', async () => {
  const office = await startBackOffice();
  const ports = await mkdtemp(join(tmpdir(), 'ports-'));
  const taken: Buffer[] = [];
  plugIn(ports, 'COM5').onData((bytes) => taken.push(Buffer.from(bytes)));
  const { tables } = office;
  for (const { deviceId, rowId } of tables.all('devices')) {
    const port = { port: 'COM5', baud: 115_200, codePage: 'Arabic_WPC1256' };
    if (deviceId === RECEIPT_PRINTER) tables.edit('devices', rowId, port);
  }
  const layout = Object.values(tables.get('receiptLayouts', GUEST_RECEIPT)?.receiptRows ?? {});
  const receiptRows = byPlace([...layout, '{qr}', 'سمك ', '{Invoice}', '{/qr}']);
  tables.edit('receiptLayouts', GUEST_RECEIPT, { receiptRows });
  const till = await Till.openInHost(office, { comPorts: ports });
  try {
    const ada = new Waiter(till, 'Ada Lindqvist');
    await ada.startDay('111122223333', '100 €');
    await ada.press('New invoice', '5', 'Pan-fried pike-perch', 'Temp. invoice');
    await till.until((state) => state.printers.jobs.length === 0);
    await vi.waitUntil(() => /picture .*\n+- - - 8< - - -$/.test(paperText(Buffer.concat(taken))));
    const job = Buffer.concat(taken);
    expect(paperText(job).split('\n')).toContain('Cash in');
    expect(scanPicture(job)).toBe('سمك 1000001');
  } finally {
    await till.close();
    await office.stop();
    await rm(ports, { recursive: true });
  }
});
