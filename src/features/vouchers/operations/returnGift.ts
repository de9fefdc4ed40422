import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { precisionRound } from '@/core/utils/numbers';
import { takeOffRows } from '@/features/billing/operations/takeOffRows';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { selectProduct } from '@/features/catalog/selectors';
import { setting } from '@/features/config/settings';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { USED_VOUCHER_ROW } from '../rules/usedRow';

/** The product that takes what a gift card is worth beyond its bill: the guest gets no money for it. */
const selectReturnGift = ({ config }: RootState): number => config.returnGiftProductConfig.intValue ?? 0;

/** Local tax comes on top of what stands on the bill: with it the bill has to come to nothing, not without. */
function priceThatSettles(state: RootState, invoiceNo: number, vat: number): number {
  const rows = selectInvoiceRows(state, invoiceNo);
  const sumWith = (price: number): number => {
    const gift = { productId: 0, quantity: 1, plannedPrice: price, discountPrice: price, vat } as InvoiceRow;
    return getInvoiceSums([...rows, gift], selectSumSettings(state)).invoiceSum;
  };
  const owed = -sumWith(0);
  const perUnit = (sumWith(owed) + owed) / owed;
  return precisionRound(owed / perUnit, DECIMALS_TO_SHOW);
}

/** Brings a bill that gift cards have paid too much back to nothing. Gives what is then left to pay. */
export const addReturnGiftProductToInvoice =
  (invoiceNo: number, sum: number, source: InvoiceRow): ThunkAction<number> =>
  (dispatch, getState) => {
    const state = getState();
    const productId = selectReturnGift(state);
    if (!productId) return sum;
    const { priceClass = 0, vat = 0 } = setting(state, 'defaultPriceList');
    const vatOfGift = selectProduct(state, productId)?.vat ?? vat;
    const price = priceThatSettles(state, invoiceNo, vatOfGift);
    const { clientId, mealCourse, vxUserId } = source;
    const row = {
      ...USED_VOUCHER_ROW,
      ...{ invoiceNo, productId, clientId, mealCourse, vxUserId, priceClass },
      quantity: 1,
      plannedPrice: price,
      discountPrice: price,
      vat: vatOfGift,
    };
    dispatch(addRow(row, { ignoreTare: true }));
    return 0;
  };

const isUnpaid = ({ payments, closed }: Invoice): boolean => payments.length === 0 && !closed;

/** The payment was broken off: the bill may still change, and with it what the cards are worth too much. */
export const removeReturnGiftProductFromInvoice =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const productId = selectReturnGift(state);
    const invoice = selectInvoice(state, invoiceNo);
    if (!productId || !invoice || !isUnpaid(invoice)) return;
    const rows = selectInvoiceRows(state, invoiceNo).filter((row) => row.productId === productId);
    if (rows.length === 0) return;
    const vxUserId = selectActiveWaiter(state)?.vxUserId ?? invoice.vxUserId;
    dispatch(takeOffRows(rows, invoiceNo, { vxUserId }));
  };
