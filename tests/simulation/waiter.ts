import { PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import { precisionRound } from '@/core/utils/numbers';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice, handleOpenInvoice } from '@/features/billing/operations/changeInvoice';
import { deleteInvoiceRow } from '@/features/billing/operations/deleteRows';
import { loadInvoices } from '@/features/billing/operations/loadInvoices';
import { giveDiscount, takeDiscountOff } from '@/features/billing/operations/manualDiscounts';
import { syncOpenedInvoiceFromApi } from '@/features/billing/operations/serverCopies';
import {
  handleInvoiceSubmitOnClose,
  sendInvoiceToBack,
  sendPendingInvoices,
} from '@/features/billing/operations/submitInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import { changeRow } from '@/features/billing/ordering/operations/changeRow';
import { getToLogicPrinterForQuantity } from '@/features/billing/ordering/rules/quantity';
import { mergeInvoices } from '@/features/billing/regrouping/operations/mergeInvoices';
import { editInvoiceTable } from '@/features/billing/regrouping/operations/moveInvoice';
import { splitInvoiceByRowsV2, updateInvoiceAfterSplit } from '@/features/billing/regrouping/operations/splitInvoice';
import { isInvoiceMergeable } from '@/features/billing/regrouping/rules/mergeable';
import { voidInvoice } from '@/features/billing/reversal/operations/voidInvoice';
import { selectCashStep } from '@/features/config/selectors';
import { clientsJoining } from '@/features/crm/operations/addClientCardToInvoice';
import {
  activeInvoice,
  clearInvoiceServiceChargeHalt,
  setClosingInvoice,
  setOpenInvoice,
} from '@/features/invoice/activeInvoiceStore';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { getSideRows, isMainRow, withoutTakenOff } from '@/features/invoice/rules/rows';
import { isEndedElsewhere } from '@/features/invoice/rules/stored';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import { selectInvoice, selectInvoiceRows, selectOpenInvoices } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { invoiceRowRights } from '@/features/invoicePage/rows/rules/invoiceRowRights';
import { isInvoiceUnavailable } from '@/features/openInvoices/rules/availability';
import { closeBill } from '@/features/payment/closing/closeBill';
import { isSettled } from '@/features/payment/closing/ending';
import { cancelInvoicePayment } from '@/features/payment/operations/cancelInvoicePayment';
import { passOn } from '@/features/payment/operations/goOn';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import { openCharge } from '@/features/paymentTypes/waysOfPaying';
import { loadShifts } from '@/features/shifts/operations/loadShifts';
import { startShift } from '@/features/shifts/operations/startShift';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import type { UserRights } from '@/features/users/types';
import { selectAwaitsAcceptance } from '@/features/webOrders/selectors';
import { isByCard } from './cards';
import { DISH, isCharge, menu, STAFF_PRICE, sidesOfDish } from './catalogue';
import { Clients } from './clients';
import type { Dice } from './dice';
import { isByGifto } from './gifto';
import { isByRoom } from './hotels';
import type { Ledger } from './ledger';
import { markOf } from './ledger';
import type { Machine, Mood } from './machine';
import { TableService } from './tableService';
import type { SimulatedTime } from './time';

const RIGHTS: UserRights = { DeleteAllRows: 1, ChangeAllRows: 1, DiscountsAfterTempBill: 1, 130: 1, 158: 1 };

/** What the screen still offers for a bill that may have been signed. */
const MAY_BE_LOCKED = ['pay', 'send', 'lookUpClient', 'moveTable', 'leave'];

const ROW_RULES = { mayChangeSplits: true, serviceTaxProductId: undefined };

/** Works at one till, as the till's screens would let somebody work. */
export class Waiter {
  /** The bill on the screen. */
  private invoiceNo: number | null = null;
  private readonly clients: Clients;
  private readonly table: TableService;
  private isAtWork = false;
  private isMerging = false;
  /** A paid bill is being signed: nothing else can be done on the screen. */
  private signing: object | null = null;
  /** Rows and payments since the till's last start. */
  private readonly takenOff = new Set<string>();
  steps = 0;

  constructor(
    private readonly machine: Machine,
    private readonly ledger: Ledger,
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    private readonly mood: Mood,
  ) {
    this.clients = new Clients(machine, dice);
    this.table = new TableService(machine, ledger);
  }

  private get state() {
    return this.machine.store.getState();
  }

  private do<R>(action: ThunkAction<R>): R {
    return this.machine.store.dispatch(action);
  }

  private get user() {
    return { vxUserId: this.machine.cashpointId * 10 };
  }

  /** After each start of the till. */
  begin(): void {
    this.isAtWork = true;
    this.isMerging = false;
    this.signing = null;
    this.takenOff.clear();
    this.show(null);
    this.machine.store.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { ...this.user, userRights: RIGHTS } });
    for (const isPosShift of [true, false]) this.do(startShift({ isPosShift, cash: 0 }));
    // As the screen does on which the waiters log in.
    this.do(sendPendingInvoices());
    this.goOn();
  }

  private goOn(): void {
    const { dice } = this;
    const pause = dice.happens(0.6) ? dice.between(30, 900) : dice.between(1000, 25_000);
    this.time.setTimeout(() => {
      if (!this.isAtWork) return;
      this.steps += 1;
      if (this.signing) this.maybeLedAway();
      else if (!this.isMerging && !this.machine.world.cards.isBusy(this.machine)) this.step();
      this.goOn();
    }, pause);
  }

  /** What this waiter took off must stay away, or the guest pays for it. */
  private lookForComebacks({ invoiceNo, payments }: Invoice): void {
    const rows = withoutTakenOff(selectInvoiceRows(this.state, invoiceNo)).map(({ rowId }) => `row ${rowId}`);
    for (const name of [...rows, ...payments.map(({ rowId }) => `payment ${rowId}`)]) {
      if (this.takenOff.has(name)) this.machine.complain(`shows ${name} on bill ${invoiceNo} again`);
    }
  }

  /** Puts everything down and looks at the list of bills. */
  end(): void {
    this.isAtWork = false;
    this.leave();
    this.readMessages();
  }

  private show(invoiceNo: number | null): void {
    this.invoiceNo = invoiceNo;
    setOpenInvoice(invoiceNo);
    this.clients.read(selectInvoice(this.state, invoiceNo));
  }

  private step(): void {
    const header = selectInvoice(this.state, this.invoiceNo);
    if (!header) {
      this.show(null);
      this.chooseBill();
      return;
    }
    if (isEndedElsewhere(header)) {
      this.leave();
      return;
    }
    this.machine.world.meetings.note(this.machine, header.invoiceNo);
    this.lookForComebacks(header);
    this.clients.lookForStrangers(header);
    if (header.closed) {
      this.finish(header);
      return;
    }
    if (this.table.serve(header, ROW_RULES)) return;
    const deed = this.dice.weighted({
      add: 45,
      change: 12,
      remove: 7,
      pay: 14,
      cancelPayment: 6,
      send: 4,
      discount: 4,
      client: 5,
      lookUpClient: 3,
      split: 2,
      moveTable: 4,
      cancel: 1,
      leave: 18,
    });
    if (isInvoiceLockedForEdit(header) && !MAY_BE_LOCKED.includes(deed)) return;
    this.machine.tell(`${deed} ${header.invoiceNo}`);
    this[deed](header);
  }

  private chooseBill(): void {
    const deed = this.dice.weighted({
      open: 45,
      create: this.mood.newBills,
      merge: 2,
      lookAtBills: 10,
      topUp: 3,
      wait: 10,
    });
    this.machine.tell(deed);
    if (deed === 'wait') this.machine.world.cards.giveBackLater(this.machine);
    else this[deed]();
  }

  private topUp(): void {
    this.machine.world.topUps.take(this.machine);
  }

  lookAtBills(): void {
    this.do(sendPendingInvoices());
    this.do(loadInvoices()).catch(() => {});
  }

  /** A new bill, and its number. */
  private begun(tableId: string | null): number {
    void this.do(addInvoice(tableId, this.user.vxUserId));
    return (this.state.counters.invoiceNo ?? 0) - 1;
  }

  private create(): void {
    const invoiceNo = this.begun(this.dice.happens(0.7) ? `T${this.dice.between(1, 9)}` : null);
    this.show(invoiceNo);
    if (this.dice.happens(0.9)) this.add();
  }

  /** As far as this till knows. */
  private isOpenElsewhere({ currentlyOpenedInPos }: Invoice): boolean {
    return currentlyOpenedInPos.split(',').some((entry) => entry && Number(entry) !== this.machine.cashpointId);
  }

  /** Nobody serves a guest whose order hasn't been accepted yet. */
  private openBills(): Invoice[] {
    return selectOpenInvoices(this.state).filter(({ invoiceNo }) => !selectAwaitsAcceptance(this.state, invoiceNo));
  }

  private open(): void {
    const bills = this.openBills()
      .filter((header) => !isInvoiceUnavailable(header, this.machine.cashpointId))
      .toSorted((a, b) => a.invoiceNo - b.invoiceNo);
    const header = this.dice.pick(this.mood.isCrowded ? bills.slice(-2) : bills);
    if (!header) return;
    const { invoiceNo } = header;
    this.show(invoiceNo);
    if (header.own.synced) clearInvoiceServiceChargeHalt(invoiceNo);
    this.do(handleOpenInvoice(header));
    void this.do(syncOpenedInvoiceFromApi(invoiceNo));
  }

  /** Leaves the bill for another screen; gives whether that can be done now. */
  putDown(): boolean {
    const isBusy = this.isMerging || !!this.signing || this.machine.world.cards.isBusy(this.machine);
    if (isBusy || selectInvoice(this.state, this.invoiceNo)?.closed) return false;
    this.leave();
    return true;
  }

  private leave(): void {
    const { invoiceNo } = this;
    if (invoiceNo === null) return;
    this.show(null);
    if (this.signing) {
      this.signing = null;
      this.do(closeBill(invoiceNo, {}));
      setClosingInvoice(null);
    }
    this.do(handleInvoiceSubmitOnClose(invoiceNo, true, this.user));
  }

  /** A till that is left alone shows the list of waiters after a while. */
  private maybeLedAway(): void {
    if (this.dice.happens(0.03)) this.leave();
  }

  private add(): void {
    const { dice, machine, ledger, invoiceNo } = this;
    if (invoiceNo === null) return;
    const product = dice.pick(menu) ?? DISH;
    const mark = ledger.nextMark();
    const quantity = dice.between(1, 3);
    // The cooks know it by that.
    const wish = `r${mark}`;
    // So that half of it, or a guest's share, isn't in whole cents.
    const price = product.productId + (machine.world.shop.temper.isInCents ? 0.35 : 0);
    const row = {
      invoiceNo,
      productId: product.productId,
      quantity,
      toLogicPrinter: quantity,
      plannedPrice: price,
      discountPrice: price,
      priceClass: 0,
      vat: 20,
      rowStatus: 1,
      bonusDiscount: mark,
      specialWish: [wish],
      vxUserId: this.user.vxUserId,
      ...this.table.place(),
    };
    this.do(product === DISH ? addRowWithSides(DISH, sidesOfDish(wish), row) : addRow(row));
    const added = selectInvoiceRows(this.state, invoiceNo).filter(({ bonusDiscount }) => bonusDiscount === mark);
    machine.tell(`adds ${added.map(markOf)} to ${invoiceNo}`);
    for (const each of added) ledger.addRow(machine, each);
    ledger.noteIds(added);
  }

  /** One that the screen lets a waiter change. */
  private anyRow({ invoiceNo }: Invoice): InvoiceRow | undefined {
    const rows = selectInvoiceRows(this.state, invoiceNo);
    return this.dice.pick(rows.filter((row) => invoiceRowRights.canDeleteRow(row, RIGHTS, ROW_RULES)));
  }

  private change(header: Invoice): void {
    const row = this.anyRow(header);
    if (!row || !isMainRow(row) || isCharge(row)) return;
    const quantity = this.dice.between(1, 9);
    this.machine.tell(`sets ${markOf(row)} to ${quantity}`);
    this.do(changeRow(row, { quantity, toLogicPrinter: getToLogicPrinterForQuantity(row, quantity) }));
    this.ledger.setQuantity(this.machine, row, quantity);
    for (const side of this.withSides(row)) this.ledger.touch(this.machine, side);
  }

  private withSides(row: InvoiceRow): InvoiceRow[] {
    return [row, ...getSideRows(row.rowId, selectInvoiceRows(this.state, row.invoiceNo))];
  }

  private remove(header: Invoice): void {
    const row = this.anyRow(header);
    if (!row) return;
    if (isCharge(row)) this.ledger.waiveCharge(header.invoiceNo);
    const rows = this.withSides(row);
    this.machine.tell(`removes ${rows.map(markOf)}`);
    // It is off once the kitchen has heard of it.
    void this.do(deleteInvoiceRow(row)).then(() => {
      for (const each of rows) {
        this.ledger.removeRow(this.machine, each);
        this.takenOff.add(`row ${each.rowId}`);
      }
    });
  }

  private moveTable(header: Invoice): void {
    const tableId = this.dice.between(1, 9);
    this.do(editInvoiceTable(header, { tableId, tableName: `T${tableId}` }));
  }

  /** Gives the staff price, or takes it back. */
  private discount({ invoiceNo, manualDiscounts }: Invoice): void {
    const { discountId } = STAFF_PRICE;
    const isGiven = manualDiscounts.includes(discountId);
    this.do(isGiven ? takeDiscountOff(invoiceNo, discountId) : giveDiscount(invoiceNo, STAFF_PRICE));
  }

  private client(header: Invoice): void {
    this.clients.change(header);
  }

  private lookUpClient(header: Invoice): void {
    this.clients.lookUp(header);
  }

  private send({ invoiceNo }: Invoice): void {
    this.do(sendInvoiceToBack(invoiceNo));
  }

  /** As whoever wants to end a shift: one that began in an outage needs its number first. */
  countShifts(): void {
    const done = () => this.do(startShiftSync());
    this.do(loadShifts()).then(done, done);
  }

  /** Sends the tickets again that were not printed. */
  readMessages(): void {
    for (const { id, onPress } of this.state.toaster.toasts) onPress?.(id);
  }

  private pay(header: Invoice): void {
    const toPay = getToPaySum(header);
    const { invoiceNo } = header;
    const isOpen = openCharge(this.state, invoiceNo) !== null;
    // A client who is just joining may change the sum: the screen waits for that.
    const isUnsettled = activeInvoice().sumCalculationInProgress || clientsJoining(header);
    if (this.isUnsigned(header) && !isOpen && !isUnsettled) {
      this.closePaid(header);
      return;
    }
    if ((toPay <= 0 && !isOpen) || isUnsettled) return;
    const sum = this.dice.happens(0.7) ? toPay : precisionRound(toPay / 2, 1);
    const { cards, hotels, giftCards, shop } = this.machine.world;
    const booked = ({ endInvoice }: { endInvoice?: boolean }) => {
      if (endInvoice && shop.isSigned) void this.sign(invoiceNo);
      else if (endInvoice) this.ledger.endBill(this.machine, invoiceNo);
      else this.do(handleInvoiceSubmitOnClose(invoiceNo, false, this.user));
    };
    if (hotels.pays(this.machine, header, booked) || giftCards.pays(this.machine, header, sum, booked)) return;
    if (cards.takes()) {
      cards.pay(this.machine, header, sum, booked);
      return;
    }
    const mark = `p${this.ledger.nextMark()}`;
    const coin = selectCashStep(this.state);
    const amounts = amountsOf(header, sum === toPay ? getToPaySum(header, coin) : sum, coin);
    const paying = this.do(processInvoicePayment(header, PaymentTypeId.cash, amounts, mark, true));
    const noted = (result: { endInvoice: boolean }) => {
      // Of a cent nobody pays anything in coins.
      if (amounts.currentPayment !== 0) this.ledger.addPayment(this.machine, mark, invoiceNo);
      this.machine.world.money.take(this.machine, invoiceNo);
      booked(result);
    };
    // What is refused isn't booked.
    paying.then(noted, () => {});
  }

  /** It is paid, and the tax office hasn't signed it. */
  private isUnsigned(header: Invoice): boolean {
    const isPaid = header.payments.length > 0 && getToPaySum(header) >= 0 && isSettled(this.state, header);
    return this.machine.world.shop.isSigned && isPaid;
  }

  /** A payment of nothing brings the dialog back. */
  private closePaid(header: Invoice): void {
    const amounts = amountsOf(header, 0);
    this.do(processInvoicePayment(header, PaymentTypeId.cash, amounts, '', true)).then(
      () => this.sign(header.invoiceNo),
      () => {},
    );
  }

  private async sign(invoiceNo: number): Promise<void> {
    // Somebody else's answer came after the page had gone.
    if (this.invoiceNo !== invoiceNo) {
      this.do(passOn(invoiceNo));
      return;
    }
    const signing = {};
    this.signing = signing;
    await this.machine.world.taxOffice.end(this.machine, invoiceNo, () => this.signing === signing);
    if (this.signing === signing) this.leave();
  }

  /** The close dialog of a paid bill; one that is signed has had its own. */
  private finish({ invoiceNo, zatcaQr }: Invoice): void {
    if (!zatcaQr && this.dice.happens(0.2)) {
      const clientCount = this.dice.between(1, 5);
      this.do(changeInvoice({ clientCount }, invoiceNo));
      this.ledger.setGuests(this.machine, invoiceNo, clientCount);
      return;
    }
    setClosingInvoice(null);
    this.leave();
  }

  private cancelPayment(header: Invoice): void {
    const payment = this.dice.pick(header.payments);
    // What went on a room is the hotel's.
    if (!payment || isByRoom(payment)) return;
    if (isByCard(payment)) {
      this.machine.world.cards.giveBack(this.machine, payment, header);
      return;
    }
    if (isByGifto(payment)) {
      this.machine.world.giftCards.giveBack(this.machine, payment);
      return;
    }
    void this.do(cancelInvoicePayment(header, payment));
    this.ledger.removePayment(this.machine, payment);
    this.takenOff.add(`payment ${payment.rowId}`);
  }

  private cancel(header: Invoice): void {
    const isTaken = header.payments.some((payment) => isByCard(payment) || isByRoom(payment) || isByGifto(payment));
    if (this.isOpenElsewhere(header) || isTaken || openCharge(this.state, header.invoiceNo) !== null) return;
    this.show(null);
    this.do(voidInvoice(header, this.user.vxUserId));
    // The number of a bill on which nothing ever was goes to the next one.
    if (!selectInvoice(this.state, header.invoiceNo)?.canceled) return;
    this.ledger.endBill(this.machine, header.invoiceNo);
    this.ledger.forgetBill(header.invoiceNo);
  }

  private split(header: Invoice): void {
    const isLocked = header.payments.length > 0 || openCharge(this.state, header.invoiceNo) !== null;
    if (isLocked || this.isOpenElsewhere(header)) return;
    // Each bill works out its own service charge.
    const rows = withoutTakenOff(selectInvoiceRows(this.state, header.invoiceNo)).filter((row) => !isCharge(row));
    const some = rows.filter((row) => isMainRow(row) && this.dice.happens(0.5));
    const ofGuests = this.table.leavingGuests(rows);
    const chosen = ofGuests ?? some.flatMap((row) => this.withSides(row));
    if (chosen.length === 0 || !this.table.mayPart(chosen, rows)) return;
    const invoiceNo = this.begun(header.tableId);
    for (const row of chosen) this.ledger.moveRow(this.machine, row, invoiceNo);
    this.do(splitInvoiceByRowsV2(header, chosen, invoiceNo, ofGuests !== null));
    this.ledger.noteIds(selectInvoiceRows(this.state, invoiceNo));
    const ids = chosen.map(({ rowId }) => rowId);
    this.do(updateInvoiceAfterSplit(header, ids, this.user.vxUserId));
  }

  private merge(): void {
    const bills = this.openBills().filter(
      (header) => isInvoiceMergeable(this.state, header) && !this.isOpenElsewhere(header),
    );
    const [target, source] = bills.toSorted((a, b) => a.invoiceNo - b.invoiceNo);
    if (!target || !source) return;
    for (const { invoiceNo } of [target, source]) this.machine.world.meetings.note(this.machine, invoiceNo);
    // Nobody goes on before they are one: that bill is opened next.
    this.isMerging = true;
    void this.do(mergeInvoices([source.invoiceNo, target.invoiceNo], this.user.vxUserId)).then(() => {
      this.isMerging = false;
      // One of them was over by now, or given up.
      if (!this.state.invoices.endedHere.includes(source.invoiceNo)) return;
      const rows = selectInvoiceRows(this.state, target.invoiceNo);
      for (const row of rows) if (!this.ledger.isKnown(row)) this.ledger.moveRow(this.machine, row, target.invoiceNo);
      this.ledger.noteIds(rows);
      // While it was on its way somebody may have gone on with the bill that it took.
      this.machine.world.meetings.note(this.machine, source.invoiceNo);
      this.ledger.endBill(this.machine, source.invoiceNo);
    });
  }
}
