import { PaymentTypeId } from '@/core/constants/enums';
import { emit } from '@/core/hub/socket';
import type { ThunkAction } from '@/core/store/thunk';
import { actionTime, timeToSecond } from '@/core/utils/timeStamps';
import { incrementPaymentRowId, takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk, editInvoiceRow, editRows } from '@/features/invoice/actions';
import { activeInvoice, setClosingInvoice, setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { addInvoice } from '@/features/invoice/operations/addInvoice';
import { deleteInvoiceRow, removeRow, submitRowsDelete } from '@/features/invoice/operations/deleteRows';
import { handleOpenInvoice, invoiceEdit } from '@/features/invoice/operations/editInvoice';
import { loadInvoices } from '@/features/invoice/operations/loadInvoices';
import { syncOpenedInvoiceFromApi } from '@/features/invoice/operations/serverCopies';
import {
  handleInvoiceSubmitOnClose,
  sendPendingInvoices,
  submitInvoice,
} from '@/features/invoice/operations/submitInvoice';
import { canCloseInvoice, getToPaySum } from '@/features/invoice/rules/payments';
import { clearPaid, setSplit } from '@/features/invoice/rules/rowStatus';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment, InvoiceRow } from '@/features/invoice/types';
import type { Dice } from './dice';
import type { Ledger } from './ledger';
import type { Machine } from './machine';
import type { SimulatedTime } from './time';

const markOf = ({ specialWish }: InvoiceRow): string => specialWish?.[0] ?? '';

/** Works at one till, as the till's screens would let somebody work. */
export class Waiter {
  /** The bill on the screen. */
  private invoiceNo: number | null = null;
  private isAtWork = false;
  steps = 0;

  constructor(
    private readonly machine: Machine,
    private readonly ledger: Ledger,
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    private readonly newBills: number,
  ) {}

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
    this.show(null);
    this.machine.store.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { ...this.user, userRights: {} } });
    this.goOn();
  }

  private goOn(): void {
    const { dice } = this;
    const pause = dice.happens(0.6) ? dice.between(30, 900) : dice.between(1000, 25_000);
    this.time.setTimeout(() => {
      if (!this.isAtWork) return;
      this.steps += 1;
      this.step();
      this.goOn();
    }, pause);
  }

  /** Puts everything down and looks at the list of bills. */
  end(): void {
    this.isAtWork = false;
    this.leave();
  }

  private show(invoiceNo: number | null): void {
    this.invoiceNo = invoiceNo;
    setOpenInvoice(invoiceNo);
  }

  private step(): void {
    const header = selectInvoice(this.state, this.invoiceNo);
    if (!header) {
      this.show(null);
      this.chooseBill();
      return;
    }
    if (header.closed) {
      this.finish(header);
      return;
    }
    const deed = this.dice.weighted({
      add: 45,
      change: 12,
      remove: 7,
      pay: 14,
      cancelPayment: 3,
      send: 4,
      split: 2,
      table: 4,
      cancel: 1,
      leave: 18,
    });
    this.machine.tell(`${deed} ${header.invoiceNo}`);
    this[deed](header);
  }

  private chooseBill(): void {
    const deed = this.dice.weighted({ open: 45, create: this.newBills, merge: 2, lookAtBills: 10, wait: 10 });
    this.machine.tell(deed);
    if (deed !== 'wait') this[deed]();
  }

  lookAtBills(): void {
    this.do(sendPendingInvoices());
    this.do(loadInvoices()).catch(() => {});
  }

  private create(): void {
    const table = this.dice.happens(0.7) ? `T${this.dice.between(1, 9)}` : null;
    this.do(addInvoice(table, this.user.vxUserId));
    const invoiceNo = (this.state.counters.invoiceNo ?? 0) - 1;
    this.show(invoiceNo);
    emit('OpenInvoice', invoiceNo);
    if (this.dice.happens(0.9)) this.add();
  }

  /** As far as this till knows. */
  private isOpenElsewhere({ currentlyOpenedInPos }: Invoice): boolean {
    return currentlyOpenedInPos.split(',').some((entry) => entry && Number(entry) !== this.machine.cashpointId);
  }

  private openBills(): Invoice[] {
    return Object.values(this.state.invoices.headers).filter(({ closed, canceled }) => !closed && !canceled);
  }

  private open(): void {
    const header = this.dice.pick(this.openBills());
    if (!header) return;
    const { invoiceNo } = header;
    this.show(invoiceNo);
    emit('OpenInvoice', invoiceNo);
    this.do(handleOpenInvoice(header));
    void this.do(syncOpenedInvoiceFromApi(invoiceNo));
  }

  private leave(): void {
    const { invoiceNo } = this;
    if (invoiceNo === null) return;
    this.show(null);
    this.do(handleInvoiceSubmitOnClose(invoiceNo, true, this.user));
  }

  private add(): void {
    const { dice, machine, ledger, invoiceNo } = this;
    if (invoiceNo === null) return;
    const count = dice.happens(0.2) ? 2 : 1;
    const first = this.do(takeRowIds(count));
    const rows = Array.from({ length: count }, (_, at) => {
      const quantity = dice.between(1, 3);
      const price = dice.between(1, 12);
      const mark = ledger.nextMark('r');
      return {
        invoiceNo,
        rowId: first + at,
        productId: price,
        quantity,
        plannedPrice: price,
        discountPrice: price,
        vat: 20,
        rowStatus: 1,
        specialWish: [mark],
        vxUserId: this.user.vxUserId,
      };
    });
    machine.store.dispatch(addRowsBulk(rows, invoiceNo, { calculateDiscounts: true, addLogs: true }));
    machine.tell(`adds ${rows.map((row) => `"${row.specialWish[0]}"`)} to ${invoiceNo}`);
    for (const { specialWish, quantity } of rows) ledger.addRow(machine, specialWish[0] as string, invoiceNo, quantity);
  }

  private anyRow({ invoiceNo }: Invoice): InvoiceRow | undefined {
    return this.dice.pick(selectInvoiceRows(this.state, invoiceNo));
  }

  private change(header: Invoice): void {
    const row = this.anyRow(header);
    if (!row) return;
    const quantity = this.dice.between(1, 9);
    this.machine.store.dispatch(editInvoiceRow({ invoiceNo: header.invoiceNo, rowId: row.rowId, quantity }));
    this.machine.tell(`sets "${markOf(row)}" to ${quantity}`);
    this.ledger.setQuantity(this.machine, markOf(row), quantity);
  }

  private remove(header: Invoice): void {
    const row = this.anyRow(header);
    if (!row) return;
    this.machine.tell(`removes "${markOf(row)}"`);
    void this.do(deleteInvoiceRow(row));
    this.ledger.removeRow(this.machine, markOf(row));
  }

  private table({ invoiceNo }: Invoice): void {
    this.do(invoiceEdit({ tableId: `T${this.dice.between(1, 9)}` }, invoiceNo));
  }

  private send({ invoiceNo }: Invoice): void {
    this.do(submitInvoice(invoiceNo));
  }

  private pay({ invoiceNo }: Invoice): void {
    this.do(incrementPaymentRowId()).then((rowId) => {
      const header = selectInvoice(this.state, invoiceNo);
      if (!header || activeInvoice().sumCalculationInProgress) return;
      const toPay = getToPaySum(header);
      if (toPay <= 0) return;
      const paymentSum = this.dice.happens(0.8) ? toPay : Math.ceil(toPay / 2);
      this.confirm(header, rowId, paymentSum);
    });
  }

  private confirm({ invoiceNo }: Invoice, rowId: number, paymentSum: number): void {
    const { machine, ledger } = this;
    const mark = ledger.nextMark('p');
    const payment = { rowId, invoiceNo, paymentSum, paymentType: PaymentTypeId.cash, additionalInfo: mark };
    const { dispatch } = machine.store;
    dispatch({
      type: 'Payment/CONFIRM',
      invoiceNo,
      params: payment as InvoicePayment,
      paymentTime: actionTime(),
    });
    ledger.addPayment(machine, mark, invoiceNo);
    const header = selectInvoice(this.state, invoiceNo);
    if (!header || !canCloseInvoice(header, 0.01)) {
      dispatch(submitInvoice(invoiceNo, false, false));
      return;
    }
    setClosingInvoice(invoiceNo);
    dispatch(invoiceEdit({ closed: timeToSecond() }, invoiceNo));
    ledger.endBill(machine, invoiceNo);
  }

  /** The close dialog of a paid bill. */
  private finish(header: Invoice): void {
    if (this.dice.happens(0.2)) {
      this.do(invoiceEdit({ clientCount: this.dice.between(1, 5) }, header.invoiceNo));
      return;
    }
    setClosingInvoice(null);
    this.leave();
  }

  private cancelPayment({ invoiceNo, payments }: Invoice): void {
    const payment = this.dice.pick(payments);
    if (!payment) return;
    const { dispatch } = this.machine.store;
    const left = payments.filter((each) => each !== payment);
    const effect = { url: 'Invoices/CancelPayments', method: 'delete', body: [payment] };
    dispatch({ type: 'Payment/CANCEL_PAYMENT_REQUEST', meta: { offline: { effect } } } as never);
    dispatch({ type: 'Payment/CANCEL', invoiceNo, params: { payments: left } });
    const fact = this.ledger.payments.get(payment.additionalInfo);
    if (fact) this.ledger.note(this.machine, fact, 'removed');
    if (left.length === 0) {
      for (const { rowId, rowStatus } of selectInvoiceRows(this.state, invoiceNo)) {
        const fields = { rowStatus: clearPaid(rowStatus), discountEnabled: true, errors: false };
        dispatch(editRows(fields, [rowId], invoiceNo, false, true));
      }
    }
    dispatch(submitInvoice(invoiceNo, false, false));
  }

  private cancel(header: Invoice): void {
    const { invoiceNo, synced } = header;
    if (this.isOpenElsewhere(header)) return;
    if (!synced && selectInvoiceRows(this.state, invoiceNo).length === 0) {
      this.leave();
      return;
    }
    const { dispatch } = this.machine.store;
    dispatch(invoiceEdit({ canceled: true }, invoiceNo));
    if (!synced) dispatch(submitInvoice(invoiceNo, false, false));
    const body = { invoiceNo, cancelTime: timeToSecond(), vxUserId: this.user.vxUserId };
    const effect = { url: 'Invoices/VoidInvoice', method: 'PUT', body };
    dispatch({ type: 'Invoice/VOID_INVOICE_REQUEST', shiftsToSend: [], meta: { offline: { effect } } } as never);
    this.ledger.endBill(this.machine, invoiceNo);
    this.ledger.forgetBill(invoiceNo);
    this.show(null);
  }

  /** Copies of rows for another bill. */
  private moved(rows: readonly InvoiceRow[], invoiceNo: number): InvoiceRow[] {
    const first = this.do(takeRowIds(rows.length));
    return rows.map((row, at) => {
      this.ledger.moveRow(this.machine, markOf(row), invoiceNo);
      const rowStatus = setSplit(row.rowStatus);
      return { ...row, rowId: first + at, invoiceNo, rowStatus, synced: false, isEdited: true, errors: false };
    });
  }

  private split(header: Invoice): void {
    const rows = selectInvoiceRows(this.state, header.invoiceNo).filter(() => this.dice.happens(0.5));
    if (rows.length === 0 || header.payments.length > 0 || this.isOpenElsewhere(header)) return;
    const { dispatch } = this.machine.store;
    dispatch(addInvoice(header.tableId, this.user.vxUserId));
    const invoiceNo = (this.state.counters.invoiceNo ?? 0) - 1;
    dispatch(addRowsBulk(this.moved(rows, invoiceNo), invoiceNo, {}));
    const known = rows.filter(({ synced }) => synced);
    for (const row of rows) if (!row.synced) void dispatch(removeRow(row, header.invoiceNo, undefined, false));
    void dispatch(submitRowsDelete(known, header.invoiceNo, undefined, false));
    dispatch(submitInvoice(header.invoiceNo));
    dispatch(submitInvoice(invoiceNo));
  }

  private merge(): void {
    const bills = this.openBills().filter((header) => header.payments.length === 0 && !this.isOpenElsewhere(header));
    const [target, source] = bills;
    if (!target || !source) return;
    const { dispatch } = this.machine.store;
    const rows = this.moved(selectInvoiceRows(this.state, source.invoiceNo), target.invoiceNo);
    const invoiceNos = [source.invoiceNo];
    const effect = {
      url: 'Invoices/MergeInvoice',
      method: 'PUT',
      body: { invoiceNos, vxUserId: 1, salePointId: 1, closed: timeToSecond(), shift: 0, posShift: 0 },
    };
    dispatch(addRowsBulk(rows, target.invoiceNo, {}));
    dispatch({ type: 'CLOSE_INVOICES_AFTER_MERGE', invoiceNos, meta: { offline: { effect } } });
    dispatch(submitInvoice(target.invoiceNo));
    this.ledger.endBill(this.machine, source.invoiceNo);
  }
}
