import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { perStore } from '@/core/store/holder';

/** What the bill's page and its helpers share for the moment; none of it outlives the page. */
export interface ActiveInvoiceState {
  /** By bill: the guests whose service charge was taken off by hand and mustn't come back by itself. */
  serviceChargeHaltedClients: Record<number, number[]>;
  /** The sum is about to change: no payment may start on it. */
  sumCalculationInProgress: boolean;
  /** Bills whose discounts are about to be worked out. */
  awaitingDiscounts: readonly number[];
  /** The bill on the screen: without rows it is still being worked on, not abandoned. */
  openInvoiceNo: number | null;
  /** The bill whose receipt, change and tips are being dealt with: once closed it isn't sent before that is over. */
  closingInvoiceNo: number | null;
  pauseServiceChargeCalculation(invoiceNo: number, clientId: number): void;
  clearInvoiceServiceChargeHalt(invoiceNo: number, clientId?: number): void;
  startSumCalculation(): void;
  endSumCalculation(): void;
}

const page = perStore(() =>
  createStore<ActiveInvoiceState>(() => ({
    serviceChargeHaltedClients: {},
    sumCalculationInProgress: false,
    awaitingDiscounts: [],
    openInvoiceNo: null,
    closingInvoiceNo: null,
    pauseServiceChargeCalculation: pauseServiceCharge,
    clearInvoiceServiceChargeHalt,
    startSumCalculation,
    endSumCalculation,
  })),
);

export const useActiveInvoiceStore = <R>(selector: (state: ActiveInvoiceState) => R): R => useStore(page(), selector);

export const activeInvoice = (): ActiveInvoiceState => page().getState();

export const isOnScreen = (invoiceNo: number): boolean => activeInvoice().openInvoiceNo === invoiceNo;

const haltedClients = (invoiceNo: number, change: (clients: number[]) => number[]): void =>
  page().setState(({ serviceChargeHaltedClients: halted }) => ({
    serviceChargeHaltedClients: { ...halted, [invoiceNo]: change(halted[invoiceNo] ?? []) },
  }));

export const pauseServiceCharge = (invoiceNo: number, clientId: number): void =>
  haltedClients(invoiceNo, (clients) => [...clients, clientId]);

/** Of one guest, or of the whole bill. */
export function clearInvoiceServiceChargeHalt(invoiceNo: number, clientId?: number): void {
  haltedClients(invoiceNo, (clients) => (clientId === undefined ? [] : clients.filter((each) => each !== clientId)));
}

/** The bill goes on under another number: its guests stay free of the charge, those of the bill that has the old one don't. */
export const moveServiceChargeHalt = (from: number, to: number): void =>
  page().setState(({ serviceChargeHaltedClients: { [from]: clients = [], ...others } }) => ({
    serviceChargeHaltedClients: { ...others, [to]: clients },
  }));

/** Whoever listens is told of changes only. */
function set(fields: Partial<ActiveInvoiceState>): void {
  const state = page().getState();
  const isSame = Object.entries(fields).every(([name, value]) => state[name as keyof ActiveInvoiceState] === value);
  if (!isSame) page().setState(fields);
}

export function startSumCalculation(): void {
  set({ sumCalculationInProgress: true });
}

/** The sum stays about to change while any bill waits for its discounts. */
export function endSumCalculation(): void {
  set({ sumCalculationInProgress: activeInvoice().awaitingDiscounts.length > 0 });
}

export function awaitDiscounts(invoiceNo: number): void {
  const { awaitingDiscounts } = activeInvoice();
  if (!awaitingDiscounts.includes(invoiceNo)) set({ awaitingDiscounts: [...awaitingDiscounts, invoiceNo] });
  startSumCalculation();
}

export function endAwaitingDiscounts(invoiceNo: number): void {
  set({ awaitingDiscounts: activeInvoice().awaitingDiscounts.filter((each) => each !== invoiceNo) });
  endSumCalculation();
}

/** For the bill's page, while it shows one. A bill that is no longer shown isn't held back either. */
export function setOpenInvoice(openInvoiceNo: number | null): void {
  const { closingInvoiceNo } = activeInvoice();
  set({ openInvoiceNo, closingInvoiceNo: closingInvoiceNo === openInvoiceNo ? closingInvoiceNo : null });
}

/**
 * For the dialog that closes a bill, from before the bill gets its `closed` until the dialog is done; the outbox goes on
 * with the next action, such as the submission of that bill.
 */
export const setClosingInvoice = (closingInvoiceNo: number | null): void => set({ closingInvoiceNo });
