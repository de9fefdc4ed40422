import type { Bill } from '../../backoffice/bills';
import type { Machine, World } from './machine';

/**
 * Did it happen? "pending" until it is on the till's disk; when the machine dies before, it may have happened or not,
 * as the waiter sees after the restart.
 */
type Certainty = 'no' | 'pending' | 'maybe' | 'sure';

export interface RowFact {
  mark: string;
  /** The bills that it stood on, the last one last. */
  bills: Set<number>;
  added: Certainty;
  removed: Certainty;
  /** The tills that moved it to another bill, and all that moved it or took it off. */
  movers: Set<number>;
  hands: Set<number>;
  /** The last quantity that each till gave it. */
  quantities: Map<number, number>;
  /** A quantity was typed that may have died with its machine. */
  isQuantityOpen: boolean;
}

export interface PaymentFact {
  mark: string;
  invoiceNo: number;
  added: Certainty;
  removed: Certainty;
}

export interface BillFact {
  invoiceNo: number;
  ended: Certainty;
  endedBy: Set<number>;
}

type Noted = Record<string, unknown>;

/** What the waiters did, so that it can be looked for at the end of the evening. */
export class Ledger {
  readonly rows = new Map<string, RowFact>();
  readonly payments = new Map<string, PaymentFact>();
  readonly bills = new Map<number, BillFact>();
  private readonly pending = new Map<Machine, Set<() => void>>();
  private marks = 0;

  nextMark(kind: string): string {
    this.marks += 1;
    return `${kind}${this.marks}`;
  }

  addRow(machine: Machine, mark: string, invoiceNo: number, quantity: number): void {
    const fact: RowFact = {
      mark,
      bills: new Set([invoiceNo]),
      added: 'no',
      removed: 'no',
      movers: new Set(),
      hands: new Set(),
      quantities: new Map([[machine.cashpointId, quantity]]),
      isQuantityOpen: false,
    };
    this.rows.set(mark, fact);
    this.note(machine, fact, 'added');
  }

  addPayment(machine: Machine, mark: string, invoiceNo: number): void {
    const fact: PaymentFact = { mark, invoiceNo, added: 'no', removed: 'no' };
    this.payments.set(mark, fact);
    this.note(machine, fact, 'added');
  }

  endBill(machine: Machine, invoiceNo: number): void {
    const fact = this.bills.get(invoiceNo) ?? { invoiceNo, ended: 'no', endedBy: new Set() };
    fact.endedBy.add(machine.cashpointId);
    this.bills.set(invoiceNo, fact);
    this.note(machine, fact, 'ended');
  }

  /** Sure once the till's disk has it. */
  note<F extends object>(machine: Machine, fact: F, field: keyof F): void {
    const noted = fact as Noted;
    const name = field as string;
    if (noted[name] === 'sure') return;
    noted[name] = 'pending';
    const crash = () => {
      if (noted[name] === 'pending') noted[name] = 'maybe';
    };
    this.untilSaved(machine, crash, () => {
      noted[name] = 'sure';
    });
  }

  setQuantity(machine: Machine, mark: string, quantity: number): void {
    const fact = this.rows.get(mark);
    if (!fact) return;
    fact.quantities.set(machine.cashpointId, quantity);
    const crash = () => {
      fact.isQuantityOpen = true;
    };
    this.untilSaved(machine, crash, () => {});
  }

  /** The bill is void: what of it wasn't sent yet isn't sent any more. */
  forgetBill(invoiceNo: number): void {
    for (const fact of this.rows.values()) {
      if (fact.bills.has(invoiceNo)) Object.assign(fact, { removed: 'maybe', isQuantityOpen: true });
    }
    for (const fact of this.payments.values()) if (fact.invoiceNo === invoiceNo) fact.removed = 'maybe';
  }

  private untilSaved(machine: Machine, crash: () => void, done: () => void): void {
    const pending = this.pending.get(machine) ?? new Set();
    this.pending.set(machine, pending);
    pending.add(crash);
    void machine.store.saved().then(() => {
      if (pending.delete(crash)) done();
    });
  }

  removeRow(machine: Machine, mark: string): void {
    const fact = this.rows.get(mark);
    if (!fact) return;
    fact.hands.add(machine.cashpointId);
    this.note(machine, fact, 'removed');
  }

  moveRow(machine: Machine, mark: string, invoiceNo: number): void {
    const fact = this.rows.get(mark);
    fact?.movers.add(machine.cashpointId);
    fact?.hands.add(machine.cashpointId);
    fact?.bills.add(invoiceNo);
  }

  /**
   * One till moved the row or took it off while the other, knowing nothing of that, was paid for it or did the same: who
   * is right can only be settled between the waiters.
   */
  isContested({ bills, hands }: RowFact): boolean {
    const enders = [...bills].flatMap((invoiceNo) => [...(this.bills.get(invoiceNo)?.endedBy ?? [])]);
    return hands.size > 1 || (hands.size > 0 && enders.some((ender) => !hands.has(ender)));
  }

  crashed(machine: Machine): void {
    for (const crash of this.pending.get(machine) ?? []) crash();
    this.pending.delete(machine);
  }
}

const countOf = (marks: readonly string[]): Map<string, number> => {
  const counts = new Map<string, number>();
  for (const mark of marks) counts.set(mark, (counts.get(mark) ?? 0) + 1);
  return counts;
};

const markOfRow = ({ specialWish }: { specialWish: string[] | null }): string => specialWish?.[0] ?? '';

function* rowProblems(ledger: Ledger, bills: readonly Bill[], crossed: ReadonlySet<number>): Generator<string> {
  // What was merged into another bill stands there; what came too late for that, or is void, is no longer charged.
  const charged = bills.filter(({ header, merged }) => !merged && !header.canceled).flatMap(({ rows }) => rows);
  const counts = countOf(charged.map(markOfRow));
  const known = new Set(bills.flatMap(({ rows }) => rows.map(markOfRow)));
  for (const fact of ledger.rows.values()) {
    const { mark, added, removed, movers, quantities, isQuantityOpen } = fact;
    const count = counts.get(mark) ?? 0;
    if (!known.has(mark) && added === 'sure' && removed === 'no') yield `row ${mark} is lost`;
    if (count > 1 && !ledger.isContested(fact)) yield `row ${mark} is there ${count} times`;
    if (count > 0 && removed === 'sure' && !ledger.isContested(fact)) yield `row ${mark} was taken off and is charged`;
    const [quantity, ...others] = quantities.values();
    const row = charged.find((each) => markOfRow(each) === mark);
    const isUnclear = others.length > 0 || movers.size > 0 || isQuantityOpen || added !== 'sure';
    if (!row || isUnclear || crossed.has(row.rowId) || row.quantity === quantity) continue;
    yield `row ${mark} has quantity ${row.quantity}, not ${quantity}`;
  }
}

function* paymentProblems(ledger: Ledger, bills: readonly Bill[]): Generator<string> {
  const counts = countOf(bills.flatMap(({ header }) => header.payments).map(({ additionalInfo }) => additionalInfo));
  for (const { mark, added, removed } of ledger.payments.values()) {
    const count = counts.get(mark) ?? 0;
    if (count > 1) yield `payment ${mark} is there ${count} times`;
    if (count === 0 && added === 'sure' && removed === 'no') yield `payment ${mark} is lost`;
    if (count > 0 && removed === 'sure') yield `payment ${mark} was taken back and is there`;
  }
}

const listed = (items: readonly unknown[]): string => items.map(String).toSorted().join(' ');

interface Shown {
  invoiceNo: number;
  closed: string | null;
  payments: string;
  rows: string;
}

const isOpenBill = ({ header }: Bill): boolean => !header.closed && !header.canceled;

const shownByOffice = ({ header, rows }: Bill): Shown => ({
  invoiceNo: header.invoiceNo,
  closed: header.closed,
  payments: listed(header.payments.map(({ additionalInfo }) => additionalInfo)),
  rows: listed(rows.map((row) => `${row.rowId}:${row.quantity}x${row.discountPrice}`)),
});

function shownByTill(machine: Machine): Shown[] {
  const { invoices, invoiceRows } = machine.store.getState();
  return Object.values(invoices.headers).map(({ invoiceNo, closed, payments }) => ({
    invoiceNo,
    closed,
    payments: listed(payments.map(({ additionalInfo }) => additionalInfo)),
    rows: listed((invoiceRows.list[invoiceNo] ?? []).map((row) => `${row.rowId}:${row.quantity}x${row.discountPrice}`)),
  }));
}

function* tillProblems(machine: Machine, bills: readonly Bill[]): Generator<string> {
  const name = `till ${machine.cashpointId}`;
  const { offline } = machine.store.getState();
  if (offline.outbox.length > 0) yield `${name} still has ${offline.outbox.length} to send`;
  const here = new Map(shownByTill(machine).map((shown) => [shown.invoiceNo, JSON.stringify(shown)]));
  const there = new Map(bills.filter(isOpenBill).map((bill) => [bill.header.invoiceNo, shownByOffice(bill)]));
  for (const [invoiceNo, shown] of there) {
    const own = here.get(invoiceNo);
    if (!own) yield `${name} lacks bill ${invoiceNo}`;
    else if (own !== JSON.stringify(shown)) yield `${name} shows ${own}, not ${JSON.stringify(shown)}`;
  }
  for (const [invoiceNo, own] of here) if (!there.has(invoiceNo)) yield `${name} has an ended bill open: ${own}`;
}

/** What isn't as it must be after a while of good network. */
export function* problems(ledger: Ledger, world: World, machines: readonly Machine[]): Generator<string> {
  const bills = world.office.tables.all('bills');
  yield* rowProblems(ledger, bills, world.crossings.rowIds);
  yield* paymentProblems(ledger, bills);
  for (const { invoiceNo, ended } of ledger.bills.values()) {
    const bill = bills.find(({ header }) => header.invoiceNo === invoiceNo);
    if (ended === 'sure' && bill && isOpenBill(bill)) yield `bill ${invoiceNo} ended and is open again`;
  }
  for (const machine of machines) yield* tillProblems(machine, bills);
}
