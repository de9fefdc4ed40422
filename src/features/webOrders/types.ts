import type { InvoiceRow, ServerInvoice } from '@/features/invoice/types';

interface SummaryRow {
  rowId: number;
  /** 0 without a master. */
  masterRowId: number;
  plannedPrice: number;
  discountPrice: number;
  productId: number;
  productName: string;
  quantity: number;
  specialWishes?: string[] | null;
}

/** What screens show of an order's bill while the till doesn't hold the bill itself. */
export interface InvoiceSummary {
  invoice: number;
  invoiceSum: number;
  paid: number;
  feature: string;
  /** Nothing once a waiter has taken everything off the bill. */
  rows?: SummaryRow[] | null;
}

/** An order that a guest placed outside the till. The back office has opened its bill already. */
export interface WebOrder {
  orderId: number;
  /** The bill's number. */
  invoice: number;
  /** One of `WebOrderDeliveryStatus`. */
  deliveryStatus: number;
  /** One of `OrderDeliveryPlatform`. */
  deliveryPlatform: number;
  /** One of `OrderDeliveryType`; the bill's dine mode has the same number. */
  deliveryType: number;
  /** When it has to be ready. */
  deliveryTime?: string | null;
  /** When it came. */
  added: string;
  orderDispatchType?: number;
  /** How the platform knows it; further orders of one guest may carry the first one's. */
  referenceNo?: string | null;
  table?: string | null;
  deliveryAddress?: string | null;
  deliveryInfo?: string | null;
  /** "self" for the shop's own courier. */
  deliveryBy?: string | null;
  /** What the platform calls its state; empty when it tells none. */
  deliveryPlatformStatus?: string | number | null;
  clientName?: string | null;
  clientPhone?: string | null;
  clientEmail?: string | null;
  courier?: { courierName?: string | null; courierPhone?: string | null; estimatedArrival?: string | null } | null;
  originSalePointId?: number | null;
  /** Accept it without asking anybody. */
  autoConfirm?: boolean;
  prepTimeAdjustable?: boolean;
  /** Minutes after its arrival. */
  prepTimeMax?: number | null;
  invoiceDto?: InvoiceSummary | null;
  invoiceWithRows?: ServerInvoice | null;
}

/** How guests get what they ordered. The back office's other fields stay as sent. */
export interface DineMode {
  dineModeId: number;
  dineModeName?: string;
  /** One of `OrderType`. */
  orderType?: number | null;
  active?: boolean;
  usableInCurrentSalePoint?: boolean;
  /** The price class that holds for it. */
  salePriceGid?: number | null;
  disableServiceCharge?: boolean;
}

export interface DeliveryIntegration {
  deliveryPlatform: number;
  /** It is set up for this shop. */
  active?: boolean;
  /** It takes orders for us now. */
  isOnline?: boolean;
  isLoadingOnlineStatus?: boolean;
}

/** A product that guests can't order on the web for a while. */
export interface ProductSuspension {
  productId: number;
  productName?: string | null;
  suspendedUntil?: string | null;
}

export interface UrbanPiperChannelStatus {
  aggregator: string;
  online: boolean;
}

export interface OrderAcceptance {
  /** The till has written on the bill that it wants to accept the order, and not yet asked for it. */
  isOnlyClaimed?: boolean;
  /** False when staff change the order first. */
  printToKitchen: boolean;
  /**
   * By row, how much the kitchen hears of with the order. What comes onto the bill later, or gets another quantity, was
   * cooked for whoever did that.
   */
  ordered?: Readonly<Record<number, number>>;
}

/** What a guest has ordered later, on its way onto the bill of their first order. */
export interface OrderMerge {
  order: WebOrder;
  /** The first order's bill. */
  invoiceNo: number;
  /** What was on it before. */
  rowIds: readonly number[];
  /** What is to come onto it. */
  ordered: readonly Pick<InvoiceRow, 'rowId' | 'productId'>[];
  printToKitchen: boolean;
}

export interface WebOrdersState {
  webOrders: WebOrder[];
  loadingData: boolean;
  dineModes: DineMode[];
  /** How many orders are new. */
  ordersRequiringAttention: number;
  integrations: Readonly<Record<string, DeliveryIntegration>>;
  qrOrdersActive: boolean;
  qrOrdersSuspendedUntil: string | null;
  /**
   * Orders that were accepted here and whose bill isn't taken over yet, by their id. The back office's answer may get
   * lost, or the till be killed: without this the order would count as accepted, and the kitchen never hear of it.
   */
  acceptances: Readonly<Record<number, OrderAcceptance>>;
  /** The same for orders that join a guest's first one, by the id of the later order. */
  merges: Readonly<Record<number, OrderMerge>>;
  /** Bills that came from outside before their orders did: until then nobody knows whether those are accepted. */
  unknownOrders: readonly number[];
  urbanPiperChannelStatuses: UrbanPiperChannelStatus[];

  /** These count while the shop's settings don't say otherwise. */
  showFinishedOrders: boolean;
  sortingBasis: number;
  webOrdersViewType: number;
  playNotificationSound: boolean;
  showSalepointName: boolean;
  paidInvoiceCloseTrigger: number;
}

declare module '@/core/store/actions' {
  interface Actions {
    'WebOrders/LOAD_WEB_ORDERS_REQUEST': object;
    'WebOrders/LOAD_WEB_ORDERS_SUCCESS': { webOrders: WebOrder[] };
    'WebOrders/LOAD_WEB_ORDERS_FAIL': object;
    'WebOrders/LOAD_DINE_MODES': { dineModes: DineMode[] };
    'WebOrders/UpdateOrder': { orderId: number; updateObj: Partial<WebOrder> };
    'WebOrders/DeleteOrder': { orderId: number };
    'WebOrders/ACCEPT_BEGAN': { orderId: number; acceptance: OrderAcceptance };
    'WebOrders/ACCEPT_ENDED': { orderId: number };
    'WebOrders/MERGE_BEGAN': { merge: OrderMerge };
    'WebOrders/MERGE_ENDED': { orderId: number };
    'WebOrders/ORDERS_UNKNOWN': { invoiceNos: readonly number[] };
    'WebOrders/ORDERS_LOOKED_FOR': { invoiceNos: readonly number[] };
    'WebOrders/SOCKET_GOT_WEB_ORDER': { order: WebOrder; isInsert?: boolean };
    'WebOrders/SOCKET_DELETE_WEB_ORDER': { orderId: number };
    'WebOrders/SOCKET_DELETE_WEB_ORDERS': { ids: readonly number[] };
    'WebOrders/SOCKET_UPDATE_DELIVERY_INTERFACE_STATUS': { deliveryPlatformId: number; isOnline: boolean };
    'WebOrders/LOAD_DELIVERY_INTERFACE_STATUS_REQUEST': { deliveryPlatformId: number };
    'WebOrders/LOAD_DELIVERY_INTERFACE_STATUS_FAIL': { deliveryPlatformId: number };
    LOAD_DELIVERY_INTEGRATIONS_SUCCESS: { payload: DeliveryIntegration[] };
    'WebOrders/SET_QR_ORDERS_STATUS': Pick<WebOrdersState, 'qrOrdersActive' | 'qrOrdersSuspendedUntil'>;
    'WebOrders/SET_SHOW_FINISHED_ORDERS': { showFinishedOrders: boolean };
    'WebOrders/SET_SORTING_BASIS': { sortingBasis: number };
    'WebOrders/SET_WEB_ORDERS_VIEW_TYPE': { viewType: number };
    'WebOrders/SET_PLAY_NOTIFICATION_SOUND': { payload: boolean };
    'WebOrders/SET_SHOW_SALEPOINT_NAME': { payload: boolean };
    'WebOrders/SET_PAID_INVOICE_CLOSE_TRIGGER': { payload: number };
    'WebOrders/LOAD_URBANPIPER_STORE_STATUSES': { payload: UrbanPiperChannelStatus[] };
    'WebOrders/UPDATE_URBANPIPER_STORE_STATUSES': { payload: UrbanPiperChannelStatus[] };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    webOrders: WebOrdersState;
  }
}
