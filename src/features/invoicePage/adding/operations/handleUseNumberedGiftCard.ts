/*
 * Adds a row that takes the used sum of a numbered gift card off the page's bill. The sum stays a
 * positive price and the quantity of -1 turns it round, so 20 taken from the card counts as -20. A
 * missing or closed bill, or a shop without a default price class, ends it silently; a locked bill
 * shows its refusal.
 */
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import { refuseLocked } from '@/features/billing/rules/refuseLocked';
import type { Product, SelectedModifiers } from '@/features/catalog/types';
import { setting } from '@/features/config/settings';
import { selectInvoice } from '@/features/invoice/selectors';
import { USED_VOUCHER_ROW } from '@/features/vouchers/rules/usedRow';
import type { IssuedVoucher } from '@/features/vouchers/types';
import { selectCurrentUser } from '@/features/waiter/selectors';
import type { InvoicePageStore } from '../../pageContext';

export interface UsedGiftCard {
  voucher: IssuedVoucher;
  /** What it stands for on the bill. */
  product: Product;
  usedSum: number;
  modifiers?: SelectedModifiers;
}

/** A numbered gift card pays: the bill costs as much less as is taken from it. */
export const handleUseNumberedGiftCard =
  (page: InvoicePageStore, { voucher, product, usedSum, modifiers = {} }: UsedGiftCard): ThunkAction =>
  (dispatch, getState) => {
    const { invoiceNo, selectedClient, selectedMealCourse } = page.getState();
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    const { priceClass, vat = 0 } = setting(state, 'defaultPriceList');
    if (!invoice || invoice.closed || priceClass === undefined) return;
    const refusal = refuseLocked(state, invoice);
    if (refusal) {
      showToaster(refusal, { type: 'danger' });
      return;
    }
    // The values set here win over those in `USED_VOUCHER_ROW`. VAT comes from the product, then
    // the default price list, then 0; a product's own VAT of 0 is kept.
    const row = {
      ...USED_VOUCHER_ROW,
      invoiceNo,
      productId: product.productId,
      clientId: selectedClient,
      mealCourse: selectedMealCourse,
      vxUserId: selectCurrentUser(state).currentUser.vxUserId ?? 0,
      priceClass,
      plannedPrice: usedSum,
      discountPrice: usedSum,
      vat: product.vat ?? vat,
    };
    // Held apart from `row` because the voucher number and the -1 belong to the card's row alone;
    // with sides, the shared row has quantity 1.
    const used = { quantity: -1, voucherNo: voucher.voucherNo };
    const options = { ignoreTare: true };
    const hasSides = Object.values(modifiers).some(({ length }) => length > 0);
    if (hasSides) dispatch(addRowWithSides(product, modifiers, { ...row, quantity: 1 }, used, options));
    else dispatch(addRow({ ...row, ...used }, options));
  };
