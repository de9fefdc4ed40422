/*
 * Turns a payment with bonus money into lower row prices, and undoes that when the payment is
 * taken back. The shares of the rows are worked out in bonusShares; here the rows and the discount
 * are found, the new prices written and the invoice's sum made anew.
 */
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { recalculateInvoiceSum } from '@/features/billing/operations/sums';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { findBonusDiscount } from '@/features/discounts/rules/bonusDiscount';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { costOfPrice } from '@/features/invoice/rules/sums';
import { selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { RowPrice } from './bonusShares';
import { returnBonus, spendBonus } from './bonusShares';

const setPrices =
  (invoiceNo: number, prices: readonly RowPrice[], fields: Partial<InvoiceRow> = {}): ThunkAction =>
  (dispatch) => {
    // `fields` comes after the price, so it would win over a field of the same name.
    const changes = prices.map((price) => ({ ...price, ...fields, invoiceNo }));
    // Discounts are not calculated again, for that could change the prices just set. The sum
    // follows after the rows, because it is made from them.
    dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
    dispatch(recalculateInvoiceSum(invoiceNo));
  };

const costIn = (state: RootState) => (row: InvoiceRow) => costOfPrice(row, selectSumSettings(state));

/** Bonus money is no money towards the bill: the rows cost less for it, and no other discount changes them any more. */
export const handleBonusPayment =
  (invoice: Invoice, sum: number): ThunkAction =>
  (dispatch, getState) => {
    const { clientCards, discounts } = getState();
    const card = cardOfInvoice(clientCards.selectedClient, invoice);
    const discount = card && findBonusDiscount(card, discounts.discounts);
    // Without a card on the invoice, or a bonus discount for it, the rows keep their prices.
    if (!discount) return;
    const { invoiceNo } = invoice;
    const rows = withoutTakenOff(selectInvoiceRows(getState(), invoiceNo));
    // With two single pieces at 10 and 5 and no tax on top, a sum of 12 makes the first free and
    // leaves the second at 3.
    const prices = spendBonus(rows, sum, discount.discountId, costIn(getState()));
    dispatch(setPrices(invoiceNo, prices, { discountEnabled: false }));
  };

/** Gives the rows their prices back. They stay locked as long as another payment remains. */
export const revertBonusPayment =
  (invoiceNo: number, sum: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const rows = selectInvoiceRows(getState(), invoiceNo);
    // No discount is looked up, since each row names its own. The 12 goes back from the last row:
    // 2 to the second, then 10 to the first.
    dispatch(setPrices(invoiceNo, returnBonus(rows, sum, costIn(getState()))));
  };
