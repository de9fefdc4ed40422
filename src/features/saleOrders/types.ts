/** An order that the back office took in advance, as its list tells it. */
export interface SaleOrder {
  orderId: number;
  docName?: string | null;
  /** When a bill was made of it; nothing while it is new. */
  acceptanceDate?: string | null;
  clientId: number | null;
  clientName?: string | null;
  orderDate?: string | null;
  dueDate?: string | null;
  deliveryDate?: string | null;
  information?: string | null;
  /** Who made it, or who has accepted it. */
  userName?: string | null;
  totalSum?: number | null;
  /** Paid already. */
  paidSum?: number | null;
  /** The bill that was made of it. */
  relatedInvoice?: number | null;
}

export interface SaleOrderRow {
  rowId: number;
  productId: number;
  productName?: string | null;
  quantity: number;
  mainUnit?: string | null;
  /** The price class. */
  salePriceGID: number;
  plannedPrice: number;
  salePrice: number;
  sum: number;
  vat: number;
  /** What made the two prices differ. */
  discountId?: number | null;
}

export interface SaleOrderContent {
  rows: readonly SaleOrderRow[];
  /** Something on it may not be sold at this sale point. */
  hasProhibitedProducts: boolean;
}

/** Which orders the list shows. Times are local, to the second. */
export interface SaleOrderFilter {
  periodStart: string;
  periodEnd: string;
  salePointId: number;
  showAccepted: boolean;
  /** One of `SaleOrderPeriodType`: the date that has to lie in the period. */
  periodType: number;
}
