import { INVOICE_ID_SIZE, PAYMENT_ID_SAFE_ZONE_SIZE, ROW_ID_SAFE_ZONE_SIZE } from '@/core/constants/ids';
import { addPosLog } from '@/core/log/appLogger';
import { createReducer, withFields } from '@/core/store/reducer';
import type { RowContent, ServerInvoice } from '@/features/invoice/types';
import type { CountersState } from './types';

const initial: CountersState = {
  invoiceNo: null,
  invoiceRowId: null,
  paymentId: null,
  queueNo: '000',
  lastQueueNoReset: null,
};

/** The larger number wins: what was given out offline isn't known to the back office yet. */
function withLoadedNumber(state: CountersState, loaded: number): CountersState {
  const { invoiceNo } = state;
  const merged = invoiceNo === null || invoiceNo < loaded ? loaded : invoiceNo;
  const numbers = `old invoiceNo=${invoiceNo}, new invoiceNo=${loaded}, merged invoiceNo=${merged}`;
  void addPosLog(`CounterReducer merge invoiceNo counter => ${numbers}`);
  return withFields(state, { invoiceNo: merged });
}

/**
 * After a restart on a disk that had taken nothing for a while, ids count from where they stood then. What they were
 * given to since is at the back office, and a new row or payment under the same id would be taken for it. Ids far ahead
 * are those of the last round.
 */
function behindUsed(counter: number | null, used: readonly number[], reach: number): number | null {
  if (counter === null) return null;
  return used.reduce((next, id) => (id >= counter && id < counter + reach ? Math.max(next, id + 1) : next), counter);
}

/** Numbers of bills are no ring: whatever lies ahead in the block was given out. */
const restOfBlock = (counter: number | null): number => INVOICE_ID_SIZE - ((counter ?? 0) % INVOICE_ID_SIZE);

const idsOf = (records: readonly { rowId: number }[]): number[] => records.map(({ rowId }) => rowId);

function behindBills(
  state: CountersState,
  invoices: readonly ServerInvoice[],
  rows: readonly Pick<RowContent, 'rowId'>[],
): CountersState {
  const { invoiceNo, invoiceRowId, paymentId } = state;
  const numbers = invoices.map((invoice) => invoice.invoiceNo);
  const payments = invoices.flatMap((invoice) => invoice.payments ?? []);
  return withFields(state, {
    invoiceNo: behindUsed(invoiceNo, numbers, restOfBlock(invoiceNo)),
    invoiceRowId: behindUsed(invoiceRowId, idsOf(rows), ROW_ID_SAFE_ZONE_SIZE),
    paymentId: behindUsed(paymentId, idsOf(payments), PAYMENT_ID_SAFE_ZONE_SIZE),
  });
}

const behindBill = (state: CountersState, { payload }: { payload: ServerInvoice }): CountersState =>
  behindBills(state, [payload], payload.invoiceRows ?? []);

/**
 * Where one id was given out elsewhere others were too, on bills that are closed by now and that this till never sees. It
 * goes on so far ahead that it meets none of them.
 */
const LEAP = 1000;

const leaped = ({ invoiceRowId, paymentId, ...state }: CountersState): CountersState => ({
  ...state,
  invoiceRowId: invoiceRowId && invoiceRowId + LEAP,
  paymentId: paymentId && paymentId + LEAP,
});

export const CounterReducer = createReducer(initial, {
  'Counters/SUCCESS_LOAD_INITIAL': (state, { data }) => withLoadedNumber(state, data.invoiceNo),
  'Counters/INVOICE_INCREMENT': (state) => withFields(state, { invoiceNo: (state.invoiceNo ?? 0) + 1 }),
  'Counters/INVOICE_DECREMENT': (state) => withFields(state, { invoiceNo: (state.invoiceNo ?? 0) - 1 }),
  'Counters/INCREMENT_ROW_ID_COUNTER': (state, { incrementBy }) =>
    withFields(state, { invoiceRowId: (state.invoiceRowId ?? 0) + incrementBy }),
  'Counters/SET_ROW_ID_COUNTER': (state, { invoiceRowId }) => withFields(state, { invoiceRowId }),
  'Counters/INCREMENT_PAYMENT_ID_COUNTER': (state) => withFields(state, { paymentId: (state.paymentId ?? 0) + 1 }),
  'Counters/SET_PAYMENT_ID_COUNTER': (state, { paymentId }) => withFields(state, { paymentId }),
  'Counters/GO_ON_AT': (state, { numbers }) => withFields<CountersState>(state, numbers),
  'Counters/GO_BEHIND': (state, { invoices, rows }) => leaped(behindBills(state, invoices, rows)),
  'Invoice/LOAD_WITH_ROWS_SUCCESS': (state, { invoices, rows }) => behindBills(state, invoices, rows),
  'Invoice/HANDLE_SYNCED_INVOICE_FROM_API': behindBill,
  'Socket/OPEN_INVOICE': behindBill,
  'Socket/GOT_INVOICE': behindBill,
  'Socket/GOT_INVOICE_ROW': (state, { payload }) => behindBills(state, [], payload),
  'Counters/SET_QUEUE_COUNTER': (state, { data }) => withFields(state, { queueNo: data }),
  'Counters/SET_QUEUE_COUNTER_RESET_TIME': (state, { data }) => withFields(state, { lastQueueNoReset: data }),
});
