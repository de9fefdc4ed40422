/** An order that the back office took in advance, as its list tells it. */
export interface SaleOrder {
  orderId: number;
  clientId: number | null;
  clientName?: string | null;
  information?: string | null;
  /** Paid already. */
  paidSum?: number | null;
}

export interface SaleOrderRow {
  productId: number;
  quantity: number;
  /** The price class. */
  salePriceGID: number;
  plannedPrice: number;
  salePrice: number;
  vat: number;
  /** What made the two prices differ. */
  discountId?: number | null;
}
