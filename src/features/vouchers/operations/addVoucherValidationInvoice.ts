/*
 * Turns one use of a ticket into a bill that is opened, filled, closed and submitted in one go.
 * What could make it impossible is checked first, so a missing user, voucher, product or price
 * class throws before there is a bill. `includedIn` supplies the sides at no charge, and they
 * decide which of two operations adds the row. `letInWith` awaits this and turns a rejection into
 * a refusal for the user.
 */
import { MODIFIER_EXTRA_TYPE } from '@/core/constants/codes';
import type { ThunkAction } from '@/core/store/thunk';
import { timeToSecond } from '@/core/utils/timeStamps';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import { mapAndFilterProductModifiers } from '@/features/catalog/rules/modifierItems';
import type { ModifierGroup, Product, SelectedModifiers } from '@/features/catalog/types';
import { setting } from '@/features/config/settings';
import { incrementShiftInvoiceCount } from '@/features/shifts/operations/changeShifts';
import { USED_VOUCHER_ROW } from '../rules/usedRow';

/**
 * The first three may be missing so that callers can pass on what they looked up unchecked; the
 * operation throws on any gap.
 */
export interface VoucherValidation {
  voucher: { voucherNo: string; hasSides?: boolean } | null | undefined;
  voucherProduct: Pick<Product, 'productId' | 'vat'> | null | undefined;
  vxUserId: number | null | undefined;
  /** What goes with the ticket. */
  modifiersByIds?: readonly ModifierGroup[];
}

/** All that the ticket includes, and was paid with it: nobody is asked at the entrance. */
const includedIn =
  (groups: readonly ModifierGroup[]): ThunkAction<SelectedModifiers> =>
  (_dispatch, getState) => {
    const state = getState();
    const defaultPriceList = setting(state, 'defaultPriceList');
    const offered = mapAndFilterProductModifiers(groups, {
      products: state.products.products,
      priceClasses: state.discounts.salePriceGroupsWithPrices,
      mainPriceClass: defaultPriceList.priceClass,
      defaultPriceList,
      autoPopupOnly: false,
    });
    // Only groups of extras are kept, keyed by group id, with each item taken once at price 0. A
    // group without `data` still gets its key, with an empty list.
    const extras = offered.filter(({ type }) => type === MODIFIER_EXTRA_TYPE);
    return Object.fromEntries(
      extras.map(({ id, data = [] }) => [id, data.map((item) => ({ ...item, quantity: 1, price: 0 }))]),
    );
  };

/** Records the use of a ticket: a bill of one row that is closed as soon as it is made. */
export const addVoucherValidationInvoice =
  ({ voucher, voucherProduct, vxUserId, modifiersByIds = [] }: VoucherValidation): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (!vxUserId || !voucher || !voucherProduct) throw new Error('Unable to add voucher validation invoice');
    const { priceClass, vat } = setting(getState(), 'defaultPriceList');
    if (priceClass === undefined) {
      throw new Error('Default Pricelist config is missing, unable to add voucher validation invoice');
    }
    const invoiceNo = await dispatch(addInvoice(null, vxUserId));
    const { productId } = voucherProduct;
    // `toLogicPrinter` is taken out of the shared row values because it belongs with what holds
    // for the ticket alone, in `ofTicket`.
    const { toLogicPrinter, ...used } = USED_VOUCHER_ROW;
    const row = {
      ...used,
      invoiceNo,
      productId,
      vxUserId,
      priceClass,
      clientId: 1,
      plannedPrice: 0,
      discountPrice: 0,
      mealCourse: 0,
      vat: voucherProduct.vat ?? vat ?? 0,
    };
    // For a plain ticket this is spread over the row, which gets quantity -1. With sides it
    // travels as an argument of its own, beside a row of quantity 1.
    const ofTicket = { quantity: -1, toLogicPrinter, voucherNo: voucher.voucherNo };
    const sides = voucher.hasSides ? dispatch(includedIn(modifiersByIds)) : {};
    const options = { ignoreTare: true };
    // Counts groups, not items: no group of extras means a plain row.
    if (Object.keys(sides).length === 0) dispatch(addRow({ ...row, ...ofTicket }, options));
    else dispatch(addRowWithSides({ productId }, sides, { ...row, quantity: 1 }, ofTicket, options));
    // These steps need the row in place, and `closed` is set before `submitInvoice` so that the
    // bill goes out as an ended one.
    dispatch(runWaitingDiscounts(invoiceNo));
    dispatch(incrementShiftInvoiceCount(1));
    dispatch(changeInvoice({ closed: timeToSecond() }, invoiceNo));
    dispatch(submitInvoice(invoiceNo, false, false));
  };
