import { DevicePort } from '@/core/constants/enums';
import type { TcpConnect } from '@/core/platform/tcpClient';
import { store } from '@/core/store/holder';
import { groupBy } from '@/core/utils/lists';
import { precisionRound } from '@/core/utils/numbers';
import { ORDER_PRINTER_1, ORDER_PRINTER_2 } from '@/features/devices/rules/models';
import { isMainRow } from '@/features/invoice/rules/rows';
import { KITCHEN_LAYOUT } from '@/features/printing/receipt/layouts';
import type { Bill } from '../../backoffice/bills';
import { paperText } from '../../backoffice/paper';
import { SIDES } from './catalogue';
import type { Dice } from './dice';
import type { Ledger, RowFact } from './ledger';
import { markOf } from './ledger';
import type { World } from './machine';
import { SimulatedPrinter } from './printers';
import { soldRows } from './problems';
import type { SimulatedTime } from './time';

const PLACES = [
  { kitchenPrinterId: 1, deviceId: ORDER_PRINTER_1, ip: '10.0.0.1' },
  { kitchenPrinterId: 2, deviceId: ORDER_PRINTER_2, ip: '10.0.0.2' },
];

const CANCELLED = 'CANCELLED';

/** In some evenings the bar's printer hangs on this till, and the other one reaches it through the back office. */
const TILL_OF_BAR = 1;

/** What the disk of a till holds of the shop's kitchens. The wish on a row is what the cooks know it by. */
export function kitchenEntries(
  cashpointId: number,
  isBarShared: boolean,
  cashpoints: readonly { cashpointId: number }[],
): [name: string, text: string][] {
  const layout = ['{DEL}', CANCELLED, '{LF}', '{/DEL}', '{ROWS}', '{printQuant}', '{SPACE}', '{rowFeature}', '{/ROWS}'];
  const isElsewhere = (place: (typeof PLACES)[number]) =>
    isBarShared && cashpointId !== TILL_OF_BAR && place.deviceId === ORDER_PRINTER_2;
  const printers = PLACES.map((place) => ({
    rowId: place.kitchenPrinterId,
    kitchenPrinterId: place.kitchenPrinterId,
    deviceId: place.deviceId,
    printerId: place.kitchenPrinterId,
    fromCashPointId: cashpointId,
    toCashPointId: isElsewhere(place) ? TILL_OF_BAR : cashpointId,
  }));
  const devices = PLACES.filter((place) => !isElsewhere(place)).map(({ deviceId, ip }) => ({
    rowId: deviceId,
    deviceId,
    ip,
    port: DevicePort.TCP,
    tcpport: 9100,
  }));
  return [
    ['config/printersConfig', JSON.stringify(printers)],
    ['devices/list', JSON.stringify(devices)],
    ['cashpoint/cashPoints', JSON.stringify(cashpoints.map((each) => ({ cashpointId: each.cashpointId })))],
    ['receipts/list', JSON.stringify([{ receiptType: KITCHEN_LAYOUT, receiptRows: { ...layout } }])],
  ];
}

/** They come with the dish, and bear its wish. */
const isSideDish = (mark: string): boolean => SIDES.some(({ productId }) => mark.endsWith(`-${productId}`));

export const tillAtWork = (): number => store.getState().cashpoint.assigned?.cashpointId ?? 0;

/** So long it may take until even a slow disk knows that a paper came out: the printer lets go of it when it is done. */
const LONGEST_WRITE = 12_000;

/** The printers of the shop's kitchen and bar, which all tills share, and what the cooks there make of their papers. */
export class Kitchen {
  /** How many of each sold thing they were asked for, less what was taken back. */
  private readonly made = new Map<string, number>();
  /** On papers that came out as their till died: it may not have known that, and print them again. */
  private readonly doubtful = new Set<string>();
  /** Taken back before they were ordered: whoever reads the papers one by one cooks them. */
  private readonly early = new Set<string>();
  private readonly deaths = new Map<number, number>();
  private papers: { cashpointId: number; at: number; wishes: string[] }[] = [];
  private readonly printers: ReadonlyMap<string, SimulatedPrinter>;
  private readonly unplugged = new Set<number>();

  constructor(
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    private readonly tell: (line: string) => void,
    readonly isBarShared: boolean,
  ) {
    const isReliable = dice.happens(0.5);
    this.printers = new Map(PLACES.map(({ ip }) => [ip, new SimulatedPrinter(time, dice, isReliable)]));
  }

  /** All tills of the evening print here, and find all else `otherwise`; gives the function that ends that. */
  open(otherwise: TcpConnect): () => void {
    const { navigator } = globalThis;
    const { unplugged } = this;
    const ofEachTill = {
      get onLine() {
        return !unplugged.has(tillAtWork());
      },
    };
    Object.defineProperty(globalThis, 'navigator', { value: ofEachTill, configurable: true });
    globalThis.tillTcpClient = (address) => (this.printers.has(address.host) ? this.connect : otherwise)(address);
    return () => {
      Object.defineProperty(globalThis, 'navigator', { value: navigator, configurable: true });
      globalThis.tillTcpClient = undefined;
    };
  }

  /** The back office can't be reached from there; it may be for a loose cable, and then the printers can't either. */
  cutOff(cashpointId: number): void {
    if (this.dice.happens(0.4)) this.unplugged.add(cashpointId);
  }

  plugIn(cashpointId: number): void {
    this.unplugged.delete(cashpointId);
  }

  repair(): void {
    for (const printer of this.printers.values()) printer.repair();
  }

  died(cashpointId: number): void {
    this.deaths.set(cashpointId, this.time.now());
    const since = this.time.now() - LONGEST_WRITE;
    this.papers = this.papers.filter(({ at }) => at > since);
    for (const paper of this.papers) {
      if (paper.cashpointId === cashpointId) for (const wish of paper.wishes) this.doubtful.add(wish);
    }
  }

  private readonly connect: TcpConnect = ({ host }) => {
    const cashpointId = tillAtWork();
    const began = this.time.now();
    // A till without a connection can't know that the order which it cancels is still on its way there.
    const isAware = !this.isBarShared || store.getState().offline.online;
    const printer = this.printers.get(host) as SimulatedPrinter;
    return printer.connect((bytes) => {
      const wishes = this.cook(host, paperText(bytes), isAware);
      const isOrphan = (this.deaths.get(cashpointId) ?? 0) >= began;
      if (isOrphan) for (const wish of wishes) this.doubtful.add(wish);
      this.papers.push({ cashpointId, at: this.time.now(), wishes });
    });
  };

  /** What was cooked twice, never or in vain, though everybody could have known. */
  *problems(ledger: Ledger, bills: readonly Bill[], { meetings, crossings }: World): Generator<string> {
    const crossed = ledger.factsOf(crossings.rows);
    const charged = new Map<string, number>();
    for (const bill of bills) {
      if (bill.merged || bill.header.canceled) continue;
      for (const row of soldRows(bill)) if (isMainRow(row)) charged.set(markOf(row), row.quantity);
    }
    const dishes = [...ledger.rows.values()].filter(({ mark }) => !isSideDish(mark));
    for (const [wish, parts] of groupBy(dishes, (fact) => fact.wish)) {
      const [{ mark, quantities, added }] = parts as [RowFact];
      if (this.doubtful.has(wish)) continue;
      const made = this.made.get(wish) ?? 0;
      const quantity = precisionRound(
        parts.reduce((sum, part) => sum + (charged.get(part.mark) ?? 0), 0),
        3,
      );
      const isUnaware = parts.some(
        (part) => crossed.has(part) || [...part.bills].some((invoiceNo) => meetings.unaware.has(invoiceNo)),
      );
      if (!isUnaware) {
        if (made !== quantity) yield `${made} of ${mark} were made, not ${quantity}`;
        if (this.early.has(wish)) yield `${mark} was taken back before it was ordered`;
      } else if (parts.every(({ hands }) => hands.size === 0)) {
        // Waiters may contradict each other there, but what was only ordered is ordered once.
        const [ordered = 0] = quantities.values();
        if (made > ordered) yield `${made} of ${mark} were made, and ${ordered} ordered`;
        // Whoever voids a bill that was paid elsewhere takes back what the kitchen hadn't heard of yet.
        const isWanted = added === 'sure' && parts.every(({ removed }) => removed === 'no');
        if (!this.made.has(wish) && quantity > 0 && isWanted) yield `nobody made ${mark}`;
      }
    }
  }

  private cook(host: string, paper: string, isAware: boolean): string[] {
    const lines = paper.split('\n');
    const isCancelled = lines.includes(CANCELLED);
    this.tell(`${host} prints ${paper.replaceAll('\n', ', ')}`);
    return lines.flatMap((line) => {
      const [, quantity, wish] = /^(-?[\d.]+) - (\S+)$/.exec(line) ?? [];
      if (!wish) return [];
      const made = precisionRound((this.made.get(wish) ?? 0) + Number(quantity) * (isCancelled ? -1 : 1), 3);
      this.made.set(wish, made);
      if (made < 0 && isAware) this.early.add(wish);
      return wish;
    });
  }
}
