import { ProductTypeId } from '@/core/constants/enums';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import type { Product } from '@/features/catalog/types';
import { isClientTransferClient } from '@/features/clients/rules/client';
import { isModuleActive } from '@/features/config/selectors';
import { canCloseInvoice } from '@/features/invoice/rules/payments';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import type { Invoice } from '@/features/invoice/types';
import { selectCashStep } from '@/features/payment/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import type { PresetRow } from '../types';

type Refusal = PlainTranslationKey | null;

/**
 * While a guest pays in an app of their own nothing may change the sum. And nobody can pay any more for what is put on a
 * bill that was ended at another till.
 */
export function refuseLocked(state: RootState, invoice: Invoice): Refusal {
  if (invoice.own.isOverThere) return 'labels.invoice.invoiceClosedFromAnotherPOS';
  if (!isInvoiceLockedForEdit(invoice)) return null;
  return canCloseInvoice(invoice, selectCashStep(state))
    ? 'labels.invoice.invoiceLockFullyPaid'
    : 'labels.invoice.invoiceLockPaymentInProgress';
}

/** Gift cards and service cards are sold only where the shop deals with them; a gift card that comes back always is. */
function refuseProduct(state: RootState, { productTypeId, voucherId }: Product, quantity: number): Refusal {
  if (productTypeId === ProductTypeId.ServiceProduct) return 'labels.serviceCards.saleNotPermitted';
  if (productTypeId !== ProductTypeId.GiftCard || quantity < 0) return null;
  if (voucherId) {
    return isModuleActive(state, ModuleId.giftCardsPlus) ? null : 'labels.voucher.voucherSaleNotAllowed';
  }
  return isModuleActive(state, ModuleId.giftCards) ? null : 'labels.giftCardSaleNotAllowed';
}

/** Some companies may buy only what stands on their own price list. */
function refuseOffList(
  { clientCards: { selectedClient }, config, discounts }: RootState,
  invoice: Invoice,
  { productId }: Product,
  forcedSalePriceGid: number | null,
): Refusal {
  if (!config.transferClientConfigs.enforceClPriceclass?.booleanValue) return null;
  if (!isClientTransferClient(selectedClient) || selectedClient.transferClientId !== invoice.transferClientId) {
    return null;
  }
  const { salePriceGid } = selectedClient.transferClient;
  if (!salePriceGid || salePriceGid !== forcedSalePriceGid) return null;
  const list = discounts.salePriceGroupsWithPrices[salePriceGid];
  return list?.prices[productId] === undefined ? 'labels.clients.productPriceInPriceListMissing' : null;
}

export interface WantedSale {
  invoice: Invoice;
  /** Missing when the catalogue doesn't know it. */
  product: Product | undefined;
  quantity: number;
  preset: PresetRow;
  forcedSalePriceGid: number | null;
}

/** Why a product can't be sold on the bill, whatever it costs. */
export function refusalOf(state: RootState, sale: WantedSale): Refusal {
  const { invoice, product, quantity, preset, forcedSalePriceGid } = sale;
  const locked = refuseLocked(state, invoice);
  if (locked || !product) return locked;
  const refused = refuseProduct(state, product, quantity);
  if (refused || preset.plannedPrice !== undefined) return refused;
  return refuseOffList(state, invoice, product, forcedSalePriceGid);
}
