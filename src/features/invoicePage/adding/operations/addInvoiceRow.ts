/*
 * Decides how a product reaches the page's bill: it is refused, weighed, asked about or added at
 * once. The bill and the product are checked first, then the price, then the scale, and last the
 * details still missing. Weighing leads back into `addInvoiceRow` with the weight as quantity, so
 * the checks run again on the state of that later moment. What is still unknown goes to the page's
 * dialog as `fieldsToShow`; when nothing is, `confirmRowAdd` gets the row.
 */
import { emptyObj } from '@/core/constants/empty';
import { ProductTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { getProductModifiers } from '@/features/catalog/operations/productModifiers';
import { getProdAttribute } from '@/features/catalog/rules/attributes';
import { selectProduct } from '@/features/catalog/selectors';
import type { ModifierGroup, Product } from '@/features/catalog/types';
import { setting } from '@/features/config/settings';
import { isScaleUsable } from '@/features/devices/scales/scale';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { getPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import { selectRights } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import type { InvoicePageStore } from '../../pageContext';
import { refusalOf } from '../rules/refusals';
import type { Settled } from '../rules/settlePrice';
import { settlePrice } from '../rules/settlePrice';
import type { MissingInfo, PresetRow, PricedProduct } from '../types';
import { confirmRowAdd, isReturnProduct } from './confirmRowAdd';
import { weighGoods } from './weighGoods';

const refuse = (reason: PlainTranslationKey): void => void showToaster(reason, { type: 'danger' });

/**
 * The price class in force is looked up only without a preset price, the one case in which
 * `settlePrice` reads it. A preset price of 0 is still a price, since the test is for undefined.
 */
const priceOf =
  (product: Product, preset: PresetRow, forcedSalePriceGid: number | null): ThunkAction<Settled> =>
  (dispatch, getState) => {
    const { discounts } = getState();
    return settlePrice(product, preset, {
      inForce: preset.plannedPrice === undefined ? dispatch(getPriceClassInForce(forcedSalePriceGid)) : null,
      all: discounts.salePriceGroupsWithPrices,
      standard: setting(getState(), 'defaultPriceList'),
      mayTypePrice: !!selectRights(getState()).InsertSalepriceWhenSalepriceMissing,
    });
  };

const hasAttribute = ({ products }: RootState, productId: number, code: string): boolean =>
  !!getProdAttribute(products.productAttributes, productId, code).booleanValue;

/**
 * Holds the quantity as the caller gave it, not the 1 a row falls back to, because `missingInfo`
 * must tell "nobody said" from "one".
 */
interface Sale {
  invoice: Invoice;
  product: Product;
  /** Missing when nobody has said it yet. */
  quantity?: number;
  /**
   * Empty when the preset brings its own modifiers, so that they aren't asked for again.
   */
  modifiers: readonly ModifierGroup[];
}

/**
 * Puts in a key only for what has to be asked, as `addOrAsk` counts the keys: an entry set to
 * false would open the dialog for nothing. A plain product gives {} and is added at once. A
 * service product always opens it, even on a bill with a client card; `asksClient` then only says
 * that the client is known.
 */
function missingInfo(state: RootState, { invoice, product, quantity, modifiers }: Sale): MissingInfo {
  const { productId } = product;
  // What is sold by weight, or given back, has no quantity before somebody says it.
  const isToBeCounted =
    isReturnProduct(state, productId) ||
    (quantity === undefined && hasAttribute(state, productId, 'product_scale_automation'));
  return {
    ...(isToBeCounted && { quantity: true }),
    ...(modifiers.length > 0 && { modifiers }),
    ...(product.productTypeId === ProductTypeId.ServiceProduct && {
      serviceCardSale: { asksClient: !invoice.clientCardId },
    }),
    ...(!invoice.referenceNo && hasAttribute(state, productId, 'ask_for_reference_no') && { askReferenceNo: true }),
  };
}

/** Adds the row when all is known of it; else the page asks for what is missing. */
const addOrAsk =
  (page: InvoicePageStore, fieldsToShow: MissingInfo, { product, quantity, ...row }: PricedProduct): ThunkAction =>
  (dispatch) => {
    if (Object.keys(fieldsToShow).length > 0) {
      const { invoiceNo, openDialog } = page.getState();
      // `row` carries the master row's fields too, so a weight already taken goes along with the
      // request.
      openDialog('productExtraInfo', { request: { invoiceNo, product, quantity, fieldsToShow, ...row } });
      return;
    }
    const { determinedProps, propsSpecificToMasterRowOnly } = row;
    dispatch(confirmRowAdd(page, product, quantity, determinedProps, { propsSpecificToMasterRowOnly }));
  };

interface AddOptions {
  /** The quantity is a weight, which the side dishes don't follow. */
  isWeight?: boolean;
  /** The scale has given no weight: it is asked for. */
  isTyped?: boolean;
}

/**
 * A quantity given by the caller keeps the product off the scale: 2 is sold as 2.
 */
const isForScale = (state: RootState, productId: number, quantity: number | undefined): boolean =>
  quantity === undefined && hasAttribute(state, productId, 'product_scale_automation') && isScaleUsable(state);

/**
 * Sells a product on the page's bill. What its row still needs is weighed or asked for first; what can't be sold is refused
 * with the reason.
 */
export const addInvoiceRow =
  (
    page: InvoicePageStore,
    productId: number,
    quantity?: number,
    preset: PresetRow = emptyObj,
    { isWeight = false, isTyped = false }: AddOptions = emptyObj,
  ): ThunkAction =>
  (dispatch, getState) => {
    const { invoiceNo, forcedSalePriceGid } = page.getState();
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    // A bill that is gone or closed ends this without a message; the refusals below show one.
    if (!invoice || invoice.closed) return;
    const product = selectProduct(state, productId);
    // Both are tested because `sell` sets `isWeight` even when it comes without a weight.
    const isWeighed = isWeight && quantity !== undefined;
    // A weight of 0.35 makes one row with quantity 1; the 0.35 goes into the master row's own
    // fields.
    const rowQuantity = isWeighed ? 1 : (quantity ?? 1);
    const refusal = refusalOf(state, { invoice, product, quantity: rowQuantity, preset, forcedSalePriceGid });
    // `refusalOf` gives null for an unknown product on an open, unlocked bill, so that case gets
    // its message here.
    if (refusal || !product) return refuse(refusal ?? 'labels.productDataMissing');
    const price = dispatch(priceOf(product, preset, forcedSalePriceGid));
    // Settled before the scale is used, so a product without a price is refused before anybody
    // weighs it.
    if ('refusal' in price) return refuse(price.refusal);
    // `isTyped` ends the round trip: without it, a usable scale that gave no weight would be asked
    // again on each return.
    if (!isTyped && isForScale(state, productId, quantity)) {
      // Called without a weight, it leaves the quantity undefined, and `missingInfo` then asks for
      // it.
      const sell = (weight?: number): void =>
        void dispatch(addInvoiceRow(page, productId, weight, preset, { isWeight: true, isTyped: true }));
      void dispatch(weighGoods(page, productId, sell));
      return;
    }
    const modifiers = preset.modifiers ? [] : dispatch(getProductModifiers(productId, true, price.row.priceClass));
    const missing = missingInfo(state, { invoice, product, quantity, modifiers });
    // The settled price fields are spread after the preset, so they win where both name the same
    // field.
    dispatch(
      addOrAsk(page, price.manualPrice ? { manualPrice: true, ...missing } : missing, {
        product,
        quantity: rowQuantity,
        determinedProps: { ...preset, ...price.row },
        propsSpecificToMasterRowOnly: isWeighed ? { quantity, toLogicPrinter: quantity } : emptyObj,
      }),
    );
  };
