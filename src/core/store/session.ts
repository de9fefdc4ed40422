import { createReducer, withFields } from './reducer';
import type { RootState } from './state';

export interface SessionState {
  /** What the disk held is back, or somebody logged in or out since the start. */
  rehydrated: boolean;
  /** Slices that the disk still holds, while the first screen stands already. They change only by coming back. */
  waiting: readonly string[];
  registerFetching: boolean;
  /** The device is being activated, or all data loaded. */
  dataFetching: boolean;
  invoicesSyncing: boolean;
  invoiceToOpenNext: number | null;
  invoicesToOpen: number[];
  /** The back office's data as they were before all are loaded anew, until that has come to an end. */
  heldData: Partial<RootState> | null;
  /** The link at which the guest can pay now, for the code on their display. */
  currentEveryPayQr?: string | null;
}

declare module './state' {
  interface RootState {
    session: SessionState;
  }
}

const initial: SessionState = {
  rehydrated: false,
  waiting: [],
  registerFetching: false,
  dataFetching: false,
  invoicesSyncing: false,
  invoiceToOpenNext: null,
  invoicesToOpen: [],
  heldData: null,
};

const set = (fields: Partial<SessionState>) => (state: SessionState) => withFields(state, fields);

const loadEnded = (state: SessionState, action: { otherLoadsInFlight?: boolean }): SessionState =>
  action.otherLoadsInFlight ? state : withFields(state, { invoicesSyncing: false });

export const sessionReducer = createReducer(initial, {
  'persist/FIRST_SCREEN': (state, { waiting }) => withFields(state, { waiting }),
  'persist/REHYDRATE': set({ rehydrated: true, waiting: [] }),
  LOG_OUT: set({ rehydrated: true }),
  LOGIN_REQUEST: set({ registerFetching: true, rehydrated: true }),
  LOGIN_SUCCESS: set({ registerFetching: false }),
  LOGIN_FAIL: set({ registerFetching: false }),
  'Cashpoint/ACTIVATION_SUCCESS': set({ dataFetching: true }),
  'App/DATA_DOWNLOAD_REQUEST': set({ dataFetching: true }),
  'App/DATA_DOWNLOAD_SUCCESS': set({ dataFetching: false, heldData: null }),
  'App/DATA_DOWNLOAD_FAIL': set({ dataFetching: false }),
  'App/HOLD_DATA': (state, { heldData }) => withFields(state, { heldData: state.heldData ?? heldData }),
  'App/PUT_BACK_DATA': set({ heldData: null }),
  'Invoice/LOAD_REQUEST': set({ invoicesSyncing: true }),
  'Invoice/LOAD_WITH_ROWS_SUCCESS': loadEnded,
  'Invoice/LOAD_FAIL': loadEnded,
  RESET_INVOICES: set({ invoicesSyncing: false }),
  RELOAD_FULL_DATA: set({ invoicesSyncing: false }),
  'Invoice/UPDATE_INVOICES_TO_OPEN': (state, { invoiceToOpenNext, invoicesToOpen }) =>
    withFields(state, {
      ...(invoiceToOpenNext === undefined ? {} : { invoiceToOpenNext }),
      ...(invoicesToOpen === undefined ? {} : { invoicesToOpen }),
    }),
  'Invoice/SET_CURRENT_EVERY_PAY_QR': (state, { qr }) => withFields(state, { currentEveryPayQr: qr }),
});
