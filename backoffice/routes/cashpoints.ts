import { deviceFacts } from '@/features/devices/facts';
import { HardwareType } from '@/features/devices/rules/hardwareTypes';
import type { Call, Routes } from '../call';
import { integer, list, Refusal, record } from '../call';
import { cashpointAnswer, cashpointsBeside, salepointOf } from '../cashpoints';
import { changed } from '../changes';
import type { Device } from './devices';
import { lastNumbers } from './shifts';

function configuration({ tables, cashpointId }: Call) {
  const cashpoint = tables.get('cashpoints', cashpointId);
  return cashpoint && { ...cashpointAnswer(tables, cashpoint), ...cashpoint.receipt };
}

function salepointAttributes({ tables, cashpointId, body }: Call) {
  const attributes = tables.get('salepoints', salepointOf(tables, cashpointId))?.attributes ?? {};
  const asked = list(record(body).attributeCodes, 'attributeCodes').map(String);
  const known = asked.filter((code) => Object.hasOwn(attributes, code));
  return { confDict: Object.fromEntries(known.map((code) => [code, { keyword: code, ...attributes[code] }])) };
}

/** Its own cashpoint and those that it may pause. */
function pauses({ tables, cashpointId }: Call) {
  return [cashpointId, ...cashpointsBeside(tables, cashpointId)].map((id) => {
    const { cashpointName = '', posPaused = false, pausedUntil = null } = tables.get('cashpoints', id) ?? {};
    return { cashpointId: id, cashpointName, posPaused, pausedUntil };
  });
}

function pause({ tables, cashpointId, body }: Call) {
  const { posIds, posPaused, pausedUntil } = record(body);
  const ids = posIds === undefined ? [cashpointId] : list(posIds, 'posIds').map((id) => integer(id, 'posIds'));
  const allowed = [cashpointId, ...cashpointsBeside(tables, cashpointId)];
  if (ids.some((id) => !allowed.includes(id))) {
    throw new Refusal(403, 'Cashpoint_NotAllowed', 'This cashpoint may not pause that one');
  }
  for (const id of ids) {
    tables.edit('cashpoints', id, {
      posPaused: posPaused === true,
      pausedUntil: posPaused === true && typeof pausedUntil === 'string' ? pausedUntil : null,
    });
  }
}

function printersByCashpoint({ tables }: Call) {
  const printers: Record<number, Device[]> = {};
  for (const device of tables.all('devices')) {
    const isPrinter = deviceFacts(device.deviceId)?.type === HardwareType.Printer;
    if (isPrinter && device.port === 'TCP')
      printers[device.cashpointId] = [...(printers[device.cashpointId] ?? []), device];
  }
  return printers;
}

export const cashpointRoutes: Routes = {
  'GET Cashpoint/MobileCashpoints': {
    access: 'company',
    run: (call) => changed('cashpoints')(call).map((each) => cashpointAnswer(call.tables, each)),
  },
  'GET Cashpoint/CashpointConf': configuration,
  'GET Cashpoint/Counters': ({ tables, cashpointId }) => lastNumbers(tables, cashpointId),
  'GET Cashpoint/VX4000': () => [],
  'GET Devices/Printers': printersByCashpoint,
  'GET v2/Cashpoint/Status': pauses,
  'POST v2/Cashpoint/Status': pause,
  'GET SalePoints': (call) => changed('salepoints')(call).map(({ attributes: _, ...salepoint }) => salepoint),
  'POST SalePoints/GetSalepointConf': salepointAttributes,
  'GET Invoices/SharedSpaces': () => [],
};
