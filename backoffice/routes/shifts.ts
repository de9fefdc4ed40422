import { INVOICE_ID_SIZE } from '@/core/constants/ids';
import { precisionRound } from '@/core/utils/numbers';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { ShiftRecord as Shift } from '@/features/shifts/types';
import type { Call, Routes } from '../call';
import { integer, list, Refusal, record } from '../call';
import type { Tables } from '../tables';

const COUNTERS = [
  'invoices',
  'sale',
  'inputCash',
  'outputCash',
  'userCash',
  'loadingWithCash',
  'loadingWithBankcard',
  'loadingWithX',
  'voidInvCount',
  'voidInvSum',
] as const;

type ShiftRecord = Required<Shift>;

declare module '../tables' {
  interface TableRows {
    /** By cashpoint and shift number; `actionTimes` are those of the changes that are in it. */
    shifts: { shift: ShiftRecord; actionTimes: string[] };
  }
}

const keyOf = (cashpointId: number, shiftNo: number) => `${cashpointId}-${shiftNo}`;

const shiftsOf = ({ tables, cashpointId }: Pick<Call, 'tables' | 'cashpointId'>): ShiftRecord[] =>
  tables
    .all('shifts')
    .map(({ shift }) => shift)
    .filter((shift) => shift.cashpointId === cashpointId);

/** The last numbers that a cashpoint has used, as far as we know; a new one has none, and knows where it begins. */
export function lastNumbers(tables: Tables, cashpointId: number): Record<'invoiceNo' | 'shiftNo', number | null> {
  const first = cashpointId * INVOICE_ID_SIZE;
  const own = tables
    .all('bills')
    .map(({ header }) => header.invoiceNo)
    .filter((invoiceNo) => invoiceNo >= first && invoiceNo < first + INVOICE_ID_SIZE);
  const shiftNos = shiftsOf({ tables, cashpointId }).map(({ shiftNo }) => shiftNo);
  const last = (numbers: number[]) => (numbers.length > 0 ? numbers.reduce((a, b) => Math.max(a, b)) : null);
  return { invoiceNo: last(own), shiftNo: last(shiftNos) };
}

function addChange(held: ShiftRecord, change: ShiftRecord): ShiftRecord {
  const sums = new Map(held.shiftPayments.map((payment) => [payment.paymentTypeId, payment]));
  for (const { paymentTypeId, saleAmount } of change.shiftPayments ?? []) {
    const sum = precisionRound((sums.get(paymentTypeId)?.saleAmount ?? 0) + saleAmount, 3);
    sums.set(paymentTypeId, { shiftNo: held.shiftNo, paymentTypeId, saleAmount: sum });
  }
  const counters = COUNTERS.map((name) => [name, precisionRound((held[name] ?? 0) + (change[name] ?? 0), 3)]);
  return {
    ...held,
    ...Object.fromEntries(counters),
    closed: held.closed ?? change.closed ?? null,
    actionTime: change.actionTime,
    shiftPayments: [...sums.values()],
  };
}

/** Takes in the changes in their order; one that was sent before, its answer lost, is known by its time. */
function takeChanges(call: Call): ShiftRecord[] {
  const touched = new Set<string>();
  for (const change of list(call.body) as ShiftRecord[]) {
    const shiftNo = integer(change.shiftNo, 'shiftNo');
    if (shiftNo <= 0) throw new Refusal(400, 'Shift_NumberMissing', 'A shift needs a number');
    const key = keyOf(call.cashpointId, shiftNo);
    const held = call.tables.get('shifts', key);
    touched.add(key);
    if (held?.actionTimes.includes(change.actionTime)) continue;
    const empty = { ...change, ...Object.fromEntries(COUNTERS.map((name) => [name, 0])), closed: null };
    const shift = addChange(held?.shift ?? ({ ...empty, shiftPayments: [] } as ShiftRecord), change);
    const cashpointId = call.cashpointId;
    const actionTimes = [...(held?.actionTimes ?? []), change.actionTime];
    call.tables.put('shifts', key, { shift: { ...shift, cashpointId }, actionTimes });
    const ended = { event: 'shift', action: 'close', content: [{ ...shift, cashpointId }] } as const;
    if (shift.closed) call.tell(ended, [cashpointId]);
  }
  return [...touched].flatMap((key) => call.tables.get('shifts', key)?.shift ?? []);
}

function shifts(call: Call): ShiftRecord[] {
  const asked = call.query.get('shiftNo');
  return shiftsOf(call).filter((shift) => (asked ? shift.shiftNo === Number(asked) : !shift.closed));
}

/** What lies in the drawer after the cashpoint's last shift: what was counted, else what must be there. */
function cashBalance(call: Call): number {
  const last = shiftsOf(call)
    .filter(({ isPosShift, closed }) => isPosShift && closed)
    .toSorted((a, b) => a.shiftNo - b.shiftNo)
    .at(-1);
  if (!last) return 0;
  const cashSales = last.shiftPayments.find(({ paymentTypeId }) => paymentTypeId === 1)?.saleAmount ?? 0;
  return last.userCash || precisionRound(last.inputCash + cashSales + last.loadingWithCash - last.outputCash, 2);
}

function searchShifts(call: Call) {
  const { periodStart, periodEnd, shiftNo, userId, shiftType } = record(call.body);
  return shiftsOf(call)
    .filter((shift) => {
      const day = shift.opened.slice(0, 10);
      return (
        day >= String(periodStart) &&
        day <= String(periodEnd) &&
        (shiftNo === undefined || shift.shiftNo === shiftNo) &&
        (userId === undefined || shift.vxUserId === userId) &&
        (shiftType === 'All' || shift.isPosShift === (shiftType === 'PosShift'))
      );
    })
    .toSorted((a, b) => b.opened.localeCompare(a.opened))
    .map(({ shiftNo, isPosShift, opened, closed, vxUserId }) => {
      const user = call.tables.get('users', vxUserId);
      return {
        shiftNo,
        isPosShift,
        opened,
        closed,
        vxUserName: `${user?.firstName ?? ''} ${user?.lastName ?? ''}`.trim(),
      };
    });
}

function salesReport(call: Call) {
  const shift = shiftsOf(call).find(({ shiftNo }) => shiftNo === Number(call.query.get('shiftNo')));
  if (!shift) throw new Refusal(404, 'Shift_NotFound', 'There is no such shift');
  const sold = new Map<number, { productName: string; productQty: number; mainUnit: string; salesSum: number }>();
  const bills = call.tables.all('bills').filter(({ header, merged, cashpointId }) => {
    const number = shift.isPosShift ? header.posShift : header.shift;
    const isSale = header.closed && !header.canceled && !merged;
    return isSale && cashpointId === shift.cashpointId && number === shift.shiftNo;
  });
  for (const row of bills.flatMap(({ rows }) => rows)) {
    const { productId, quantity } = row;
    const { productName = '', mainUnit = '' } = call.tables.get('products', productId) ?? {};
    const line = sold.get(productId) ?? { productName, productQty: 0, mainUnit, salesSum: 0 };
    line.productQty = precisionRound(line.productQty + quantity, 3);
    line.salesSum = precisionRound(line.salesSum + getRowSums(row).finalSum, 2);
    sold.set(productId, line);
  }
  const soldItems = [...sold.values()];
  const totalSum = precisionRound(
    soldItems.reduce((sum, { salesSum }) => sum + salesSum, 0),
    2,
  );
  const { vxUserId, cashpointId, shiftNo, opened, closed } = shift;
  return { vxUserId, cashpointId, shiftNo, opened, closed, invoiceCount: bills.length, totalSum, soldItems };
}

export const shiftRoutes: Routes = {
  'GET Shift': shifts,
  'POST Shift': takeChanges,
  'POST Shift/Search': searchShifts,
  'GET Shift/CashBalance': cashBalance,
  'GET Reports/ShiftSale': salesReport,
};
