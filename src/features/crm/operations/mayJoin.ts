import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { refuseLocked } from '@/features/billing/rules/refuseLocked';
import { isClientTransferClient } from '@/features/clients/rules/client';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import type { SelectedClient } from '@/features/clients/types';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { isPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';

function refuse(message: PlainTranslationKey): never {
  showToaster(message, { type: 'error' });
  throw new RefusedClient(message);
}

/** A company that buys only from its own price list must find everything there that is on the bill. */
const checkPriceList =
  (salePriceGid: number, invoice: Invoice, rows: readonly InvoiceRow[]): ThunkAction =>
  (dispatch, getState) => {
    const { config, discounts, products } = getState();
    if (invoice.paid > 0) refuse('labels.clients.invoicePartiallyPaidPriceListNotUsable');
    const list = discounts.salePriceGroupsWithPrices[salePriceGid];
    if (!list) refuse('labels.clients.priceClassNotFound');
    if (!dispatch(isPriceClassInForce(salePriceGid))) refuse('labels.clients.priceClassNotValid');
    const isCharge = ({ productId }: InvoiceRow) => productId === config.serviceCharge?.productId;
    const missing = rows.find((row) => !isCharge(row) && list.prices[row.productId] === undefined);
    if (!missing) return;
    const productName =
      products.products[missing.productId]?.productName ?? translate('labels.unknownProductNameLabel');
    const i18nOptions = { productName };
    showToaster('labels.clients.invoiceHasProductsMissingPriceFromPriceList', { type: 'error', i18nOptions });
    throw new RefusedClient(`${productName} has no price in the price list of the company`);
  };

/** The bill as it stands now; the user hears why a client can't come onto it. */
export const billForClient =
  (invoiceNo: number): ThunkAction<Invoice> =>
  (_dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    if (!invoice || invoice.closed || invoice.canceled) refuse('labels.invoice.invoiceLockFullyPaid');
    const lock = refuseLocked(state, invoice);
    return lock ? refuse(lock) : invoice;
  };

export const checkClient =
  (client: SelectedClient, invoiceNo: number): ThunkAction<Invoice> =>
  (dispatch, getState) => {
    const invoice = dispatch(billForClient(invoiceNo));
    const state = getState();
    const salePriceGid = isClientTransferClient(client) ? client.transferClient.salePriceGid : null;
    if (salePriceGid && state.config.transferClientConfigs.enforceClPriceclass?.booleanValue) {
      dispatch(checkPriceList(salePriceGid, invoice, selectInvoiceRows(state, invoiceNo)));
    }
    return invoice;
  };
