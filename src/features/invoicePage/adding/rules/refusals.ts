import { SERVICE_CARD_BUY } from '@/core/constants/codes';
import { ProductTypeId } from '@/core/constants/enums';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { refuseLocked } from '@/features/billing/rules/refuseLocked';
import type { Product } from '@/features/catalog/types';
import { companyOfInvoice } from '@/features/clients/rules/invoiceClient';
import { isModuleActive } from '@/features/config/selectors';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { areServiceCardsEnabled } from '@/features/serviceCards/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import type { PresetRow } from '../types';

type Refusal = PlainTranslationKey | null;

/** Gift cards are sold only where the shop deals with them; one that comes back always is. */
function refuseProduct(state: RootState, { productTypeId, voucherId }: Product, quantity: number): Refusal {
  if (productTypeId !== ProductTypeId.GiftCard || quantity < 0) return null;
  if (voucherId) {
    return isModuleActive(state, ModuleId.giftCardsPlus) ? null : 'labels.voucher.voucherSaleNotAllowed';
  }
  return isModuleActive(state, ModuleId.giftCards) ? null : 'labels.giftCardSaleNotAllowed';
}

/** Visits go on a client's card, which the back office keeps: one sale at a time. */
function refuseServiceCard(state: RootState, invoiceNo: number): Refusal {
  if (!areServiceCardsEnabled(state)) return 'labels.serviceCards.saleNotPermitted';
  const sold = withoutTakenOff(selectInvoiceRows(state, invoiceNo));
  const isSoldAlready = sold.some(({ serviceUse }) => serviceUse === SERVICE_CARD_BUY);
  if (isSoldAlready) return 'labels.serviceCards.onlyOneServiceCardSaleAllowed';
  return state.offline.online ? null : 'labels.serviceCards.networkConnectionRequired';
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
  const isServiceCard = product.productTypeId === ProductTypeId.ServiceProduct;
  const refused = isServiceCard ? refuseServiceCard(state, invoice.invoiceNo) : refuseProduct(state, product, quantity);
  if (refused || preset.plannedPrice !== undefined) return refused;
  return refuseOffList(state, invoice, product, forcedSalePriceGid);
}
