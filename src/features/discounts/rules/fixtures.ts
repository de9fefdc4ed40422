/*
 * Builds the inputs for a pricing run from plain defaults: a bill, its rows, the discounts and the
 * data around them. The caller's fields are spread last, so they replace a default. Rows are added
 * at the same moment that pricing takes as now, unless a caller says otherwise.
 */
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount } from '../types';
import type { PricingData } from './run';

/** A Tuesday evening. */
export const NOW = new Date('2026-12-29T18:30:00');

export const bill = (fields: Partial<Invoice> = {}): Invoice =>
  ({ invoiceNo: 1, manualDiscounts: [], editableDiscountValue: null, ...fields }) as Invoice;

/**
 * Rows share product 1 unless told otherwise, so thresholds that count by product add them up.
 */
export const row = (rowId: number, fields: Partial<InvoiceRow> = {}): InvoiceRow =>
  ({
    rowId,
    invoiceNo: 1,
    productId: 1,
    quantity: 1,
    plannedPrice: 10,
    discountPrice: 10,
    discountEnabled: true,
    rowStatus: 0,
    addedTime: NOW.toISOString(),
    editableDiscountValue: -1,
    ...fields,
  }) as InvoiceRow;

export const discount = (discountId: number, fields: Partial<Discount> = {}): Discount => ({
  discountId,
  discountName: `discount ${discountId}`,
  discountType: 1,
  discountKind: 1,
  discountValue: 90,
  validDays: [1, 2, 3, 4, 5, 6, 7],
  relationType: 0,
  ...fields,
});

export const pricingData = (discounts: Discount[], fields: Partial<PricingData> = {}): PricingData => ({
  discounts,
  productDiscounts: {},
  priceClasses: {},
  client: null,
  serviceChargeProductId: null,
  mayDiscountPrinted: false,
  now: NOW,
  ...fields,
});
