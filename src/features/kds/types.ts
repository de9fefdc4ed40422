import type { GroupBy } from './rules/states';

/** What was sent to the kitchen at once. */
export interface KdsOrder {
  orderId: number;
  /** 0 or missing without a bill. */
  invoice?: number | null;
  queueNumber?: string | null;
  tableNr?: string | number | null;
  clientName?: string | null;
  /** First and last name of who sent it, with a tab between them. */
  vxUserName?: string | null;
  addedTime: string;
  feature?: string | null;
}

export interface KdsRowReference {
  orderId: number;
  rowId: number;
}

/** One product of an order. */
export interface KdsOrderRow extends KdsRowReference {
  /** The bill's row; 0 or missing where there is none. */
  invRowId?: number | null;
  productName: string;
  /** Below 0 when the kitchen is to make less. */
  quantity: number;
  measureUnit?: string | null;
  specialWish?: string | null;
  mealCourse?: number | null;
  statusId: number;
  /** One of `ORDER_VIEW_STATUS`. */
  viewStatus: number;
  addedTime: string;
  statusChanged?: string | null;
  invoice?: number | null;
}

/** News of a row, with some of its fields or all. */
export type KdsRowUpdate = KdsRowReference & Partial<KdsOrderRow>;

export interface KdsStatus {
  statusId: number;
  /** One of `ORDER_STATUS_GROUP`. */
  statusGroup: number;
}

/** A person by the names that stand on orders. */
export interface KdsUser {
  firstName?: string;
  lastName?: string;
}

export interface KdsFilters {
  /** Everybody's orders, and not only one's own. */
  showAll: boolean;
  /** By the kitchen's last word, and not by their coming. */
  sortByUpdateTime: boolean;
  showDeleted: boolean;
  notifyForCurrentUserOnly: boolean;
  groupBy: (typeof GroupBy)[keyof typeof GroupBy];
}

/** What the grouping goes by. */
export type KdsView = Partial<Pick<KdsFilters, 'showAll' | 'sortByUpdateTime' | 'showDeleted'>> & {
  currentUser?: KdsUser | null;
};

/** What one kitchen printer's screen is sent. */
export interface KdsSendRecord {
  addedTime: string;
  kitchenPrinterId: number;
  /** The kitchen isn't to make it any more. */
  deleted: boolean;
  invoice: number;
  tableNr: number | string;
  queueNumber: string;
  userFirstName: string;
  userLastName: string;
  feature: string;
  clientName: string;
  dineModeName: string;
  kitchenOrderRows: {
    invRowId: number;
    productId: number;
    productName: string;
    quantity: number;
    specialWish: string;
    measureUnit: string;
    mealCourse: number;
  }[];
}

export interface KdsState {
  kdsOrders: KdsOrder[];
  kdsOrderRows: KdsOrderRow[];
  loadingData: boolean;
  /** How many rows nobody has seen, of those that the last waiter here cares for. */
  userBasedOrdersRequiringAttention: number;
  filters: KdsFilters;
  statuses: KdsStatus[];
  /** Who worked here last, also after leaving. */
  activeWaiter: KdsUser | null;
}

type Loaded = Pick<KdsState, 'kdsOrders' | 'kdsOrderRows'>;
export type SetKdsFilter = { [F in keyof KdsFilters]: { filterProperty: F; value: KdsFilters[F] } }[keyof KdsFilters];

declare module '@/core/store/actions' {
  interface Actions {
    'KDS/LOAD_KDS_ORDERS_REQUEST': object;
    'KDS/LOAD_KDS_ORDERS_SUCCESS': Loaded;
    'KDS/LOAD_KDS_ORDERS_FAIL': object;
    'KDS/LOAD_ORDER_STATUSES_SUCCESS': { statuses: KdsStatus[] };
    'KDS/SET_FILTER': SetKdsFilter;
    'KDS/SET_KDS_ORDER_ROW_VIEW_STATUS': KdsRowReference & { viewStatus: number };
    'KDS/SET_KDS_ORDER_ROWS_VIEW_STATUS': { rows: readonly KdsRowReference[]; viewStatus: number };
    'KDS/SOCKET_KDS_INSERT': Loaded;
    'KDS/SOCKET_UPDATE_ORDER_ROW': { kdsOrderRows: KdsRowUpdate[] };
    'KDS/SOCKET_KDS_DELETE': { orderId: number };
    'KDS/SOCKET_KDS_DELETE_MULTIPLE': { orderIds: readonly number[] };
    'KDS/UPDATE_KDS_ORDER_ROWS': { rows: KdsOrderRow[] };
    SEND_TO_KDS_REQUEST: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    kds: KdsState;
  }
}
