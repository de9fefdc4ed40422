import { addPosLog } from '@/core/log/appLogger';
import { createReducer, withFields } from '@/core/store/reducer';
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

export const CounterReducer = createReducer(initial, {
  'Counters/SUCCESS_LOAD_INITIAL': (state, { data }) => withLoadedNumber(state, data.invoiceNo),
  'Counters/INVOICE_INCREMENT': (state) => withFields(state, { invoiceNo: (state.invoiceNo ?? 0) + 1 }),
  'Counters/INVOICE_DECREMENT': (state) => withFields(state, { invoiceNo: (state.invoiceNo ?? 0) - 1 }),
  'Counters/INCREMENT_ROW_ID_COUNTER': (state, { incrementBy }) =>
    withFields(state, { invoiceRowId: (state.invoiceRowId ?? 0) + incrementBy }),
  'Counters/SET_ROW_ID_COUNTER': (state, { invoiceRowId }) => withFields(state, { invoiceRowId }),
  'Counters/INCREMENT_PAYMENT_ID_COUNTER': (state) => withFields(state, { paymentId: (state.paymentId ?? 0) + 1 }),
  'Counters/SET_PAYMENT_ID_COUNTER': (state, { paymentId }) => withFields(state, { paymentId }),
  'Counters/SET_QUEUE_COUNTER': (state, { data }) => withFields(state, { queueNo: data }),
  'Counters/SET_QUEUE_COUNTER_RESET_TIME': (state, { data }) => withFields(state, { lastQueueNoReset: data }),
});
