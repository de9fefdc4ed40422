export interface WriteOffRow {
  productId: number;
  /** In the product's main unit. */
  quantity: number;
  comment: string;
}

export interface WriteOffDraft {
  storeId: number | null;
  comment: string;
  /** In the order in which the products were first added; each stands there once. */
  rows: WriteOffRow[];
  /** Changed by somebody since it was last empty. */
  touched: boolean;
  /** Sent, and never answered: the products may be written off already. */
  isUnanswered: boolean;
}

export interface WriteOffStore {
  storeId: number;
  storeName: string | null;
}

export interface WriteOffState {
  draft: WriteOffDraft;
  stores: WriteOffStore[];
  /** A list has come since the till started. */
  storesLoaded: boolean;
  storesFetching: boolean;
  submitting: boolean;
}

/** The document that the back office has made of a draft. */
export interface WriteOffDocument {
  documentName?: string | null;
  documentDate?: string | null;
  rows?: unknown[] | null;
}

export type WriteOffResult =
  | { ok: true; document: WriteOffDocument | null; isDouble: boolean }
  | { ok: false; messages: string[]; isUnanswered?: boolean };

/** What one store holds of a product, in its main unit. */
export interface StoreStockEntry {
  storeId: number;
  storeName: string;
  amountInStore: number;
}

declare module '@/core/store/actions' {
  interface Actions {
    'WriteOff/SET_HEADER': { payload: Partial<Pick<WriteOffDraft, 'storeId' | 'comment'>> };
    'WriteOff/INIT_STORE': { payload: number | null };
    'WriteOff/UPSERT_ROW': { payload: WriteOffRow };
    'WriteOff/REMOVE_ROW': { payload: number };
    'WriteOff/RESET': { storeId: number | null };
    'WriteOff/STORES_REQUEST': object;
    'WriteOff/STORES_SUCCESS': { payload: WriteOffStore[] };
    'WriteOff/STORES_FAIL': object;
    'WriteOff/SUBMIT_REQUEST': object;
    'WriteOff/SUBMIT_FAIL': { isRefused: boolean };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    writeOff: WriteOffState;
  }
}
