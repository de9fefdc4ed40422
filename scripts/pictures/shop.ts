import type { CardTerminal } from '../../backoffice/cardTerminal';
import { startCardTerminal } from '../../backoffice/cardTerminal';
import { plugInCardTerminal } from '../../backoffice/demo/cardTerminal';
import { printOn } from '../../backoffice/demo/devices';
import { guestsOfRoom, openHotel } from '../../backoffice/demo/hotel';
import { letGuestsPayByPhone } from '../../backoffice/demo/phonePayments';
import { takeOrdersInAdvance } from '../../backoffice/demo/saleOrders';
import { openWebShop, orderOnTheWeb } from '../../backoffice/demo/webGuests';
import { startHotel } from '../../backoffice/hotel';
import { startPrinter } from '../../backoffice/printer';
import type { RunningBackOffice } from '../../backoffice/server';
import { startBackOffice } from '../../backoffice/server';

export interface Shop {
  office: RunningBackOffice;
  terminal: CardTerminal;
  /** Ports of printers and terminals that the page may use. */
  devices: number[];
  close: () => Promise<void>;
}

/** The demo's restaurant as `npm start` opens it, on ports of its own. */
export async function openShop(): Promise<Shop> {
  const office = await startBackOffice();
  const [printer, terminal, hotel] = await Promise.all([
    startPrinter(),
    startCardTerminal(),
    startHotel({ guestsOf: guestsOfRoom }),
  ]);
  printOn(office, { receipts: printer.port, kitchen: printer.port, bar: printer.port });
  plugInCardTerminal(office, terminal.port);
  openHotel(office, hotel.port);
  openWebShop(office);
  for (const _ of [1, 2]) orderOnTheWeb(office);
  takeOrdersInAdvance(office);
  // Nobody pays while a picture is taken.
  letGuestsPayByPhone(office, Number.POSITIVE_INFINITY);
  return {
    office,
    terminal,
    devices: [printer.port, terminal.port, hotel.port],
    async close() {
      await Promise.all([office.stop(), printer.stop(), terminal.stop(), hotel.stop()]);
    },
  };
}

function* textsIn(record: unknown): Generator<string> {
  if (typeof record === 'string') yield record;
  else if (typeof record === 'object' && record) for (const each of Object.values(record)) yield* textsIn(each);
}

/** What stands in logos, in whatever language, the folder of the log, a region and a model of card readers. */
const MARKS = ['Vornex', 'vornex', 'VX POS', 'Supported by the', 'Development Fund', 'UP', 'logs', 'Europe', 'NYC1'];

/** Whatever the shop itself has written somewhere, such as names and addresses; the longest first. */
export function wordsOf({ tables }: RunningBackOffice): string[] {
  const words = new Set([...MARKS, ...textsIn([...tables.changes()].map(({ row }) => row))]);
  return [...words].filter((word) => word.length > 1).sort((one, other) => other.length - one.length);
}
