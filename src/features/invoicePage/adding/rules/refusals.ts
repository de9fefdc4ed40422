import { ProductTypeId } from '@/core/constants/enums';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { refuseLocked } from '@/features/billing/rules/refuseLocked';
import type { Product } from '@/features/catalog/types';
import { companyOfInvoice } from '@/features/clients/rules/invoiceClient';
import { isModuleActive } from '@/features/config/selectors';
import type { Invoice } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';
import type { PresetRow } from '../types';

type Refusal = PlainTranslationKey | null;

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
  const { salePriceGid } = companyOfInvoice(selectedClient, invoice) ?? {};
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
