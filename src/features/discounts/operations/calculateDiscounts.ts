import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { resolveClientCardForReceipt } from '@/features/clients/rules/invoiceClient';
import type { SelectedClient } from '@/features/clients/types';
import { applyDiscounts } from '@/features/invoice/rules/applyDiscounts';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { selectRights } from '@/features/waiter/selectors';
import { applyDiscountsToRows } from '../rules/engine';
import type { PricingData } from '../rules/run';
import { unexplainedDiscount } from '../rules/unexplainedDiscount';
import { selectDiscountData } from '../selectors';

/** Of a company that this till hasn't read yet, what the bill's rows show is what it gets. */
function clientOf(state: RootState, invoice: Invoice, rows: readonly InvoiceRow[]): SelectedClient | null {
  const client = resolveClientCardForReceipt(state.clientCards.selectedClient, invoice);
  const { transferClientId } = invoice;
  if (client || !transferClientId) return client;
  const discountId = unexplainedDiscount(invoice, rows, state.discounts.discounts);
  return { transferClientId, transferClient: { transferClientId, discountId } };
}

const pricingData = (state: RootState, invoice: Invoice, rows: readonly InvoiceRow[]): PricingData => {
  const { discounts, productDiscounts, salePriceGroupsWithPrices } = selectDiscountData(state);
  return {
    discounts,
    productDiscounts,
    priceClasses: salePriceGroupsWithPrices,
    client: clientOf(state, invoice, rows),
    serviceChargeProductId: state.config.serviceCharge?.productId ?? null,
    mayDiscountPrinted: !!selectRights(state).DiscountsAfterTempBill,
    now: new Date(),
  };
};

/** The rows as they would be priced on a bill of their own. */
export function pricedAlone(state: RootState, invoice: Invoice, rows: InvoiceRow[]): InvoiceRow[] {
  return applyDiscounts(
    rows,
    applyDiscountsToRows(invoice, rows, pricingData(state, invoice, rows)),
    selectRights(state),
  );
}

/** Works out what the rows of a bill cost now and puts it onto them. */
export const calculateDiscounts =
  (rows: InvoiceRow[], invoice: Invoice | null | undefined): ThunkAction =>
  (dispatch, getState) => {
    if (!invoice) return;
    const state = getState();
    const userRights = selectRights(state);
    const discounts = applyDiscountsToRows(invoice, rows, pricingData(state, invoice, rows));
    const changed = applyDiscounts(rows, discounts, userRights) !== rows;
    dispatch({ type: 'Discounts/CALCULATE', invoice, discounts, userRights, changed });
  };
