import { DevicePort } from '@/core/constants/enums';
import type { TcpConnect, TcpConnection } from '@/core/platform/tcpClient';
import { store } from '@/core/store/holder';
import { ORDER_PRINTER_1, ORDER_PRINTER_2 } from '@/features/devices/rules/models';
import { isMainRow } from '@/features/invoice/rules/rows';
import { KITCHEN_LAYOUT } from '@/features/printing/receipt/layouts';
import type { Bill } from '../../backoffice/bills';
import { paperText } from '../../backoffice/paper';
import { SIDES } from './catalogue';
import type { Dice } from './dice';
import type { Ledger } from './ledger';
import { markOf } from './ledger';
import type { SimulatedTime } from './time';

const PLACES = [
  { kitchenPrinterId: 1, deviceId: ORDER_PRINTER_1, ip: '10.0.0.1' },
  { kitchenPrinterId: 2, deviceId: ORDER_PRINTER_2, ip: '10.0.0.2' },
];

const CANCELLED = 'CANCELLED';

/** What the disk of a till holds of the shop's kitchens. The wish on a row is what the cooks know it by. */
export const kitchenEntries = (cashpointId: number): [name: string, text: string][] => {
  const layout = ['{DEL}', CANCELLED, '{LF}', '{/DEL}', '{ROWS}', '{printQuant}', '{SPACE}', '{rowFeature}', '{/ROWS}'];
  const printers = PLACES.map(({ kitchenPrinterId, deviceId }) => ({
    rowId: kitchenPrinterId,
    kitchenPrinterId,
    deviceId,
    printerId: kitchenPrinterId,
    fromCashPointId: cashpointId,
    toCashPointId: cashpointId,
  }));
  const devices = PLACES.map(({ deviceId, ip }) => ({
    rowId: deviceId,
    deviceId,
    ip,
    port: DevicePort.TCP,
    tcpport: 9100,
  }));
  return [
    ['config/printersConfig', JSON.stringify(printers)],
    ['devices/list', JSON.stringify(devices)],
    ['receipts/list', JSON.stringify([{ receiptType: KITCHEN_LAYOUT, receiptRows: { ...layout } }])],
  ];
};

const wishOf = (mark: string): string => mark.split('-')[0] ?? '';
/** They come with the dish, and bear its wish. */
const isSideDish = (mark: string): boolean => SIDES.some(({ productId }) => mark.endsWith(`-${productId}`));

/** So long a till's disk may take to learn that a paper came out. */
const LONGEST_WRITE = 1000;

type Listener = (given: never) => void;

/** A till's end of a connection; what the printer does reaches it a moment later. */
class Connection implements TcpConnection {
  private readonly listeners = new Map<string, Listener[]>();
  private isOver = false;
  readonly received: Uint8Array[] = [];

  constructor(
    private readonly time: SimulatedTime,
    private readonly onEnd: (connection: Connection) => void,
  ) {}

  tell(event: string, milliseconds: number, error = new Error(event)): void {
    this.time.setTimeout(() => {
      if (this.isOver) return;
      for (const listener of this.listeners.get(event) ?? []) listener(error as never);
    }, milliseconds);
  }

  once = (event: string, listener: Listener): this => this.on(event, listener);
  on(event: string, listener: Listener): this {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), listener]);
    return this;
  }
  setTimeout(): void {}
  resume(): void {}

  write(bytes: Uint8Array, done: () => void): void {
    this.received.push(bytes);
    this.time.setTimeout(done, 1);
  }

  end(): void {
    this.time.later(() => this.onEnd(this), 5);
    this.tell('close', 50);
  }

  destroy(): void {
    this.isOver = true;
  }
}

/** The printers of the shop's kitchen and bar, which all tills share, and what the cooks there make of their papers. */
export class Kitchen {
  /** How many of each sold thing they were asked for, less what was taken back. */
  private readonly made = new Map<string, number>();
  /** On papers that came out as their till died: it may not have known that, and print them again. */
  private readonly doubtful = new Set<string>();
  private readonly deaths = new Map<number, number>();
  private papers: { cashpointId: number; at: number; wishes: string[] }[] = [];

  constructor(
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    private readonly tell: (line: string) => void,
  ) {}

  /** All tills of the evening print here; gives the function that ends that. */
  open(): () => void {
    globalThis.tillTcpClient = this.connect;
    return () => {
      globalThis.tillTcpClient = undefined;
    };
  }

  died(cashpointId: number): void {
    this.deaths.set(cashpointId, this.time.now());
    const last = this.papers.filter((paper) => paper.cashpointId === cashpointId);
    this.papers = [];
    for (const { at, wishes } of last) {
      if (at > this.time.now() - LONGEST_WRITE) for (const wish of wishes) this.doubtful.add(wish);
    }
  }

  private readonly connect: TcpConnect = ({ host }) => {
    const { cashpointId = 0 } = store.getState().cashpoint.assigned ?? {};
    const began = this.time.now();
    const connection = new Connection(this.time, ({ received }) => {
      const isOrphan = (this.deaths.get(cashpointId) ?? 0) >= began;
      for (const bytes of received) {
        const wishes = this.cook(host, paperText(bytes));
        if (isOrphan) for (const wish of wishes) this.doubtful.add(wish);
        this.papers.push({ cashpointId, at: this.time.now(), wishes });
      }
    });
    connection.tell('connect', this.dice.between(1, 20));
    return connection;
  };

  /** What was cooked twice, never or in vain, though everybody could have known. */
  *problems(ledger: Ledger, bills: readonly Bill[], unaware: ReadonlySet<number>): Generator<string> {
    const charged = new Map<string, number>();
    for (const { header, rows, merged } of bills) {
      if (merged || header.canceled) continue;
      for (const row of rows) if (isMainRow(row)) charged.set(wishOf(markOf(row)), row.quantity);
    }
    for (const { mark, added, bills: stoodOn, hands, quantities } of ledger.rows.values()) {
      const wish = wishOf(mark);
      if (isSideDish(mark) || this.doubtful.has(wish)) continue;
      const [made = 0, quantity = 0] = [this.made.get(wish), charged.get(wish)];
      if (![...stoodOn].some((invoiceNo) => unaware.has(invoiceNo))) {
        if (made !== quantity) yield `${made} of ${mark} were made, not ${quantity}`;
      } else if (hands.size === 0) {
        // Waiters may contradict each other there, but what was only ordered is ordered once.
        const [ordered = 0] = quantities.values();
        if (made > ordered) yield `${made} of ${mark} were made, and ${ordered} ordered`;
        if (!this.made.has(wish) && quantity > 0 && added === 'sure') yield `nobody made ${mark}`;
      }
    }
  }

  private cook(host: string, paper: string): string[] {
    const [first, ...others] = paper.split('\n');
    const isCancelled = first === CANCELLED;
    this.tell(`${host} prints ${paper.replaceAll('\n', ', ')}`);
    return (isCancelled ? others : [first, ...others]).flatMap((line) => {
      const [, quantity, wish] = /^(-?[\d.]+) - (\S+)$/.exec(line ?? '') ?? [];
      if (!wish) return [];
      this.made.set(wish, (this.made.get(wish) ?? 0) + Number(quantity) * (isCancelled ? -1 : 1));
      return wish;
    });
  }
}
