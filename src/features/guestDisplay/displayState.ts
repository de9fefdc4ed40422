/*
 * Cuts the till's state down to the DisplayState that is posted to the guest's window. One bill,
 * its sold rows and their products are picked by invoice number; the other parts are copied field
 * by field.
 */
import type { RootState } from '@/core/store/state';
import { selectInvoice, selectSoldRows } from '@/features/invoice/selectors';
import type { DisplayState } from './channel';

/** Of bills and products only what stands on the screen: a copy of them all would hold each press up. */
export function displayStateOf(state: RootState, invoiceNo: number | null): DisplayState {
  const { salePricePrecision, adData, posConfigV2, posConfig } = state.config;
  const invoice = selectInvoice(state, invoiceNo);
  const rows = selectSoldRows(state, invoiceNo);
  const { products } = state.products;
  // Products the store doesn't know are left out, and two rows of product 7 end as one entry in
  // Object.fromEntries.
  const sold = rows.flatMap(({ productId }) => {
    const product = products[productId];
    return product ? [[productId, product]] : [];
  });
  // Without an invoice both maps are made from undefined and so are empty.
  return {
    config: { salePricePrecision, adData, posConfigV2, posConfig },
    products: { products: Object.fromEntries(sold) },
    invoiceRows: { list: new Map(invoice && [[invoice.invoiceNo, rows]]) },
    invoices: { headers: new Map(invoice && [[invoice.invoiceNo, invoice]]) },
    session: { currentEveryPayQr: state.session.currentEveryPayQr ?? null },
    localConfig: { theme: { variant: state.localConfig.theme.variant } },
    translations: { currentLanguage: state.translations.currentLanguage },
    posPause: { self: state.posPause.self },
  };
}
