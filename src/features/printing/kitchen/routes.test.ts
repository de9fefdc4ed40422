/*
 * Checks where `ticketRoute` sends a kitchen ticket, in how many copies, and whether the printer
 * may beep. The table's cases go through `send`, which builds a state with at most one device,
 * runs the thunk of the route with a fake `dispatch`, and returns what that wrote into the shared
 * `sent` list plus a last word for the beep. The final test hands the route's driver to a
 * `ReceiptBuilder` instead.
 */
import { beforeEach, expect, test } from 'vitest';
import type { Dispatch } from '@/core/store/actions';
import type { RootState } from '@/core/store/state';
import type { KitchenPrinterNet } from '@/features/config/types';
import { INGENICO_TERMINAL_PRINTER } from '@/features/devices/rules/models';
import type { Device } from '@/features/devices/types';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import { ticketRoute } from './routes';
import type { KitchenTicket } from './types';

const HERE = 1;
const THERE = 2;
const [RECEIPT_PRINTER, ORDER_PRINTER] = [14, 20];

let sent: string[];

// `dispatch` appends to this one list, so entries of an earlier case would otherwise show up in
// the next.
beforeEach(() => {
  sent = [];
});

/**
 * Records a queued print as text instead of printing it. Without a port the text starts with a
 * space: ' 2 of POS 2' is printer 2 at till 2.
 */
const dispatch = ((action: { device: Device }) => {
  const { port, deviceId, destinationCashpoint } = action.device;
  sent.push(`${port} ${deviceId}${destinationCashpoint ? ` of POS ${destinationCashpoint}` : ''}`);
}) as unknown as Dispatch;

function send(device: Partial<Device> | null, printer: Partial<KitchenPrinterNet> = {}): string[] {
  const state = {
    cashpoint: { assigned: { cashpointId: HERE } },
    devices: { list: device ? [{ deviceId: ORDER_PRINTER, port: 'TCP', ...device }] : [] },
  } as unknown as RootState;
  // By default the ticket names this till and the listed device; `printerId` 1 keeps `modelFor`
  // from looking for a card terminal, which it does for 0 only.
  const ticket = {
    printer: { toCashPointId: HERE, printerId: 1, deviceId: device?.deviceId ?? ORDER_PRINTER, ...printer },
  };
  const route = ticketRoute(state, ticket as KitchenTicket);
  // Two copies are asked for: a printer here gets two queue entries, another till gets one.
  route?.send(['soup'], { name: 'Order' }, 2)(dispatch, () => state);
  return route ? [...sent, route.beeps ? 'beeps' : 'silent'] : ['nowhere'];
}

/** A receipt printer's beep would open the cash drawer that hangs on it. */
test.each<[string, Partial<Device> | null, Partial<KitchenPrinterNet>, string[]]>([
  ['here, twice', {}, {}, ['TCP 20', 'TCP 20', 'beeps']],
  ['here, where guests get their receipts', { deviceId: RECEIPT_PRINTER }, {}, ['TCP 14', 'TCP 14', 'silent']],
  ['nowhere without a printer', null, {}, ['nowhere']],
  ['on through another POS', { destinationCashpoint: THERE, destinationPrinter: '3' }, {}, ['TCP 3 of POS 2', 'beeps']],
  ['on to a receipt printer', { destinationCashpoint: THERE, destinationPrinter: 0 }, {}, ['TCP 0 of POS 2', 'silent']],
  ['nowhere without a printer there', { destinationCashpoint: THERE, destinationPrinter: '' }, {}, ['nowhere']],
  [
    'on as a picture to a driver there',
    { port: 'DRV', destinationCashpoint: THERE, destinationPrinter: 11 },
    {},
    ['DRV 11 of POS 2', 'silent'],
  ],
  ['to another POS', null, { toCashPointId: THERE, printerId: 2 }, [' 2 of POS 2', 'beeps']],
  ['to the drawer of another POS', null, { toCashPointId: THERE, printerId: 12 }, [' 12 of POS 2', 'silent']],
  [
    'to a driver of another POS',
    null,
    { toCashPointId: THERE, printerId: 2, port: 'DRV' },
    ['DRV 2 of POS 2', 'beeps'],
  ],
])('a ticket goes %s', (_, device, printer, way) => {
  expect(send(device, printer)).toEqual(way);
});

test('a card terminal’s printer gets no command that it would print as a word', () => {
  const terminal = { deviceId: INGENICO_TERMINAL_PRINTER, port: 'TCP' };
  const state = { cashpoint: {}, devices: { list: [terminal] } } as unknown as RootState;
  const route = ticketRoute(state, { printer: { deviceId: terminal.deviceId } } as KitchenTicket);
  // `beepEnabled` lets the beep through the builder, so it is the driver table that decides: a
  // braced token unknown to it prints nothing.
  expect(new ReceiptBuilder(['{Beep}', 'soup'], [], { beepEnabled: true }, route?.driver ?? {}).build()).toEqual([
    'soup',
  ]);
});
