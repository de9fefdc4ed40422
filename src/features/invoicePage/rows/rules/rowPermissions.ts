import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { getRelevantKitchenPrinters } from '@/features/printing/kitchen/relevantPrinters';
import type { RowSurroundings } from '../rowSurroundings';
import { invoiceRowRights } from './invoiceRowRights';

/** Money went back to the guest's card: what is returned for it can't be changed any more. */
export const hasCardRefund = (invoice: Pick<Invoice, 'payments'> | undefined): boolean =>
  !!invoice?.payments.some(
    ({ paymentType, paymentSum }) => paymentFacts(paymentType).bindsReturnedRows && paymentSum < 0,
  );

/** Someone cooks, pours or packs it; `anywhere` also on the order of another cashpoint. */
export function goesToKitchen({ productId }: InvoiceRow, shop: RowSurroundings, anywhere = false): boolean {
  const printers = anywhere ? shop.kitchenPrinters : shop.ownKitchenPrinters;
  return getRelevantKitchenPrinters(shop.products[productId], shop.productPrinters, printers).length > 0;
}

export const isServiceCharge = ({ productId }: InvoiceRow, shop: RowSurroundings): boolean =>
  productId === shop.serviceChargeProductId;

/** Whoever makes it knows of it. Nobody makes a service charge, though its group may have a printer. */
export const isOrdered = (row: InvoiceRow, shop: RowSurroundings): boolean =>
  !shop.isKitchenWaiting &&
  row.toLogicPrinter === 0 &&
  row.quantity !== 0 &&
  !isServiceCharge(row, shop) &&
  goesToKitchen(row, shop, true);

export interface RowPermissions {
  canIncrease: boolean;
  canDecrease: boolean;
  canDelete: boolean;
}

export const NO_PERMISSIONS: RowPermissions = { canIncrease: false, canDecrease: false, canDelete: false };

/** What the waiter may do to a row there in the list. */
export function rowPermissions(row: InvoiceRow, shop: RowSurroundings, isRefunded: boolean): RowPermissions {
  if (isRefunded && row.originalDocRowId) return NO_PERMISSIONS;
  const { rights, modules, isFiscal } = shop;
  const isCooked = goesToKitchen(row, shop);
  const mayReachZero = !isFiscal || row.quantity > 1;
  return {
    canIncrease: invoiceRowRights.canIncreaseQuantity(row, shop),
    canDecrease: mayReachZero && invoiceRowRights.canDecreaseQuantity(row, rights, shop, isCooked, modules),
    canDelete: invoiceRowRights.canDeleteRow(row, rights, shop, isCooked),
  };
}
