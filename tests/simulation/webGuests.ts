import { ModuleId } from '@/core/constants/moduleIds';
import { handleInvoiceSubmitOnClose, sendPendingInvoices } from '@/features/billing/operations/submitInvoice';
import type { FeatureModule } from '@/features/config/types';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import type { InvoiceRow } from '@/features/invoice/types';
import { handleOrderAccept } from '@/features/orderDesk/operations/acceptOrder';
import { loadWebOrders } from '@/features/webOrders/operations/loads';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Bill } from '../../backoffice/bills';
import { billWithRows } from '../../backoffice/bills';
import { Dice } from './dice';
import { failedAtTables } from './failedBefore';
import type { Ledger } from './ledger';
import type { Machine } from './machine';
import type { SimulatedTime } from './time';
import type { Waiter } from './waiter';

const [NEW, PRE_ORDER] = [0, 11];
const SCHEDULED = 1;
const MINUTE = 60_000;
/** Bills of web orders have numbers of no cashpoint. */
const FIRST_BILL = 9_000_000;

/** `npm run simulate 1000 100000` plays evenings in which guests order from outside, too. */
export const haveWebGuests = (seed: number): boolean => seed >= 100_000 && seed < 200_000;

export const modulesOf = (seed: number): FeatureModule[] =>
  haveWebGuests(seed) ? [{ moduleId: ModuleId.webSale, active: true }] : [];

/** What such a guest has ordered, in distinction to what staff put on the bill. */
export const isFromOutside = ({ rowId }: { rowId: number }): boolean => rowId > FIRST_BILL;

/**
 * In some of these evenings the back office never says which till shows the bill of a web order. Those that went wrong
 * before there were any are what they always were.
 */
export const namesTills = (seed: number): boolean =>
  !haveWebGuests(seed) || failedAtTables.includes(seed) || !new Dice(seed + 0.875).happens(0.2);

export const isBillFromOutside = (invoiceNo: unknown): boolean => Number(invoiceNo) > FIRST_BILL;

interface Desk {
  machine: Machine;
  waiter: Waiter;
}

/** Guests who order from outside. Staff accept that, press again, and press at the other till, also in the same moment. */
export class WebGuests {
  private orders = 0;

  constructor(
    private readonly office: BackOffice,
    private readonly ledger: Ledger,
    private readonly dice: Dice,
    private readonly time: SimulatedTime,
    private readonly areHungry: boolean,
  ) {}

  async goOn(desks: readonly Desk[]): Promise<void> {
    if (!this.areHungry) return;
    // What a till began as it started must not go on at another one.
    await this.time.pass(1);
    if (this.dice.happens(0.3)) this.order();
    await this.acceptAll(desks);
  }

  private async acceptAll(desks: readonly Desk[]): Promise<void> {
    for (const desk of desks) {
      this.accept(desk);
      await this.time.pass(1);
    }
  }

  /** What was still waiting is accepted now that the network is good. */
  async end(desks: readonly Desk[]): Promise<void> {
    if (!this.areHungry) return;
    for (let round = 0; round < 2; round += 1) {
      await this.acceptAll(desks);
      await this.time.pass(5 * MINUTE);
    }
    // What was accepted to be changed first, and then forgotten, goes to the kitchen when a till is left.
    for (const { machine } of desks) {
      machine.act(() => void machine.store.dispatch(sendPendingInvoices()));
      await this.time.pass(1);
    }
    await this.time.pass(5 * MINUTE);
  }

  private order(): void {
    const { tables } = this.office;
    this.orders += 1;
    const invoiceNo = FIRST_BILL + this.orders;
    const mark = this.ledger.nextMark();
    const time = new Date(this.time.now()).toISOString();
    const price = { plannedPrice: 3, discountPrice: 3, vat: 20 };
    const row = {
      ...initialRow(),
      ...price,
      invoiceNo,
      rowId: invoiceNo,
      productId: 3,
      quantity: 2,
      bonusDiscount: mark,
      specialWish: [`r${mark}`],
      lastUpdateTime: time,
    } as InvoiceRow;
    this.ledger.orderedOutside(row);
    const header = { ...initialInvoice(), invoiceNo, invoiceSum: 6, opened: time, lastUpdateTime: time };
    const kept = { salepointId: 1, cashpointId: 0, removedRows: {}, cancelledPayments: {} };
    const bill = { header, rows: [row], ...kept } as unknown as Bill;
    tables.put('bills', invoiceNo, bill);
    const orderDispatchType = this.dice.happens(0.3) ? SCHEDULED : 0;
    const order = {
      orderId: this.orders,
      invoice: invoiceNo,
      deliveryStatus: NEW,
      deliveryPlatform: 5,
      orderDispatchType,
    };
    const placed = tables.put('webOrders', this.orders, { ...order, deliveryType: 1, added: time, salepointId: 1 });
    const content = { ...placed, invoiceWithRows: billWithRows(tables, bill) };
    this.office.tell({ event: 'invoice', action: 'Insert', content: billWithRows(tables, bill) }, [1, 2]);
    this.office.tell({ event: 'SharedOrder', action: 'Insert', content }, [1, 2]);
  }

  /**
   * Every third order is accepted at both tills at once. Each of the others has its till; at the other one somebody presses
   * when it is too late. Some are for later, and accepted a second time when they are due; with some the waiter changes
   * something first.
   */
  private accept({ machine, waiter }: Desk): void {
    if (!machine.isOn) return;
    const { dispatch, getState } = machine.store;
    const press = () => {
      // The orders have a screen of their own.
      if (!waiter.putDown()) return;
      for (const order of selectWebOrders(getState())) {
        const { orderId } = order;
        const isOurs = orderId % 3 === 1 || orderId % 2 === machine.cashpointId % 2;
        const status = this.office.tables.get('webOrders', orderId)?.deliveryStatus;
        if (isOurs && status === PRE_ORDER) dispatch(handleOrderAccept(order)).catch(() => {});
        else if (isOurs && orderId % 4 === 0) this.changeFirst(machine, order);
        else if (isOurs || status !== NEW)
          dispatch(handleOrderAccept({ ...order, deliveryStatus: NEW })).catch(() => {});
      }
    };
    machine.act(() => {
      void dispatch(loadWebOrders()).then(press, press);
    });
  }

  private changeFirst({ store: { dispatch } }: Machine, order: WebOrder): void {
    const leave = (invoiceNo: number | null) => {
      if (invoiceNo) dispatch(handleInvoiceSubmitOnClose(invoiceNo, true, null));
    };
    dispatch(handleOrderAccept({ ...order, deliveryStatus: NEW }, false)).then(leave, () => {});
  }
}
