import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { sortBy } from '@/core/utils/lists';
import { wallClock } from '@/core/utils/wallClock';
import { cardOfInvoice, isClientBirthdayActive } from '@/features/clients/rules/client';
import type { ClientCard } from '@/features/clients/types';
import { editRows } from '@/features/invoice/actions';
import {
  clearPaid,
  clearQuantityDecreaseForbidden,
  clearQuantityIncreaseForbidden,
  isManuallyOverwrittenPrice,
  setPaid,
  setQuantityDecreaseForbidden,
  setQuantityIncreaseForbidden,
} from '@/features/invoice/rules/rowStatus';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { findBonusDiscount } from '../rules/bonusDiscount';
import {
  bonusEntryOf,
  getRedeemableInvoiceRows,
  isRowPaidWithBonusPoints,
  sumBonusPointsForRowIds,
} from '../rules/bonusPoints';
import { isForSpecificProducts } from '../rules/validity';
import { relationKey } from '../rules/window';
import { selectPointValues } from '../selectors';
import type { Discount, ProductDiscounts } from '../types';
import { calculateDiscounts } from './calculateDiscounts';

const ids = (rows: readonly InvoiceRow[]): number[] => rows.map(({ rowId }) => rowId);

/** The discount that a payment with points is booked on; without one nothing can be paid with them. */
export function findValidBonusDiscountForPointsPayment(
  client: ClientCard,
  redeemableRows: readonly InvoiceRow[],
  { discounts, productDiscounts }: { discounts: readonly Discount[]; productDiscounts: ProductDiscounts },
  now: Date,
): Discount | null {
  const discount = findBonusDiscount(client, discounts, wallClock(now));
  if (!discount || (discount.isBirthdayDiscount && !isClientBirthdayActive(client, now))) return null;
  const isRelated = ({ productId }: InvoiceRow) =>
    Object.hasOwn(productDiscounts, relationKey(productId, discount.discountId));
  return isForSpecificProducts(discount) && !redeemableRows.some(isRelated) ? null : discount;
}

const pay = (row: InvoiceRow, discountId: number): Partial<InvoiceRow> => ({
  paidWithBonusPoints: true,
  bonusDiscount: discountId,
  rowStatus: setQuantityIncreaseForbidden(setQuantityDecreaseForbidden(setPaid(row.rowStatus))),
  discountPrice: 0,
  discountEnabled: false,
  discounts: [
    ...(row.discounts ?? []).filter((entry) => entry.discountId !== discountId),
    bonusEntryOf(row, discountId),
  ],
});

/** The row costs again what it cost before; a price that was typed stays out of reach of discounts. */
function unpay(row: InvoiceRow): Partial<InvoiceRow> {
  const entry = row.discounts?.find(({ discountId }) => discountId === row.bonusDiscount);
  return {
    paidWithBonusPoints: false,
    bonusDiscount: 0,
    rowStatus: clearQuantityIncreaseForbidden(clearQuantityDecreaseForbidden(clearPaid(row.rowStatus))),
    discountPrice: entry?.discountWinPerUnit ?? row.plannedPrice,
    discountEnabled: !isManuallyOverwrittenPrice(row.rowStatus),
    discounts: (row.discounts ?? []).filter((each) => each !== entry),
  };
}

const edit = (row: InvoiceRow, fields: Partial<InvoiceRow>, calculatesDiscounts = false) =>
  editRows(fields, [row.rowId], row.invoiceNo, true, calculatesDiscounts);

const log = (invoice: number, quantity: number, actionSum: number) =>
  addLog(
    composeLog(PosAction.paidWithBonusPoints, {
      invoice,
      productId: -1,
      description: 'Paid with bonus points',
      quantity,
      actionSum,
    }),
  );

/** Makes exactly these rows paid with the client's points; those paid before and not among them cost money again. */
export const applyBonusPointsPayment =
  (invoiceNo: number, rowIds: readonly number[]): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const header = selectInvoice(state, invoiceNo);
    const card = header && cardOfInvoice(state.clientCards.selectedClient, header);
    if (!card) return;
    const rows = sortBy(selectInvoiceRows(state, invoiceNo), 'rowId');
    const values = selectPointValues(state);
    const redeemable = getRedeemableInvoiceRows(rows, values);
    const toUnpay = rows.filter((row) => isRowPaidWithBonusPoints(row) && !rowIds.includes(row.rowId));
    const toPay = redeemable.filter((row) => !isRowPaidWithBonusPoints(row) && rowIds.includes(row.rowId));
    const discount = findValidBonusDiscountForPointsPayment(card, redeemable, state.discounts, new Date());
    if (toPay.length > 0 && !discount) return;

    for (const row of toUnpay) dispatch(edit(row, unpay(row)));
    if (toUnpay.length > 0) {
      dispatch(log(invoiceNo, toUnpay.length, -sumBonusPointsForRowIds(ids(toUnpay), rows, values)));
    }
    if (discount && toPay.length > 0) {
      for (const row of toPay) dispatch(edit(row, pay(row, discount.discountId)));
      dispatch(log(invoiceNo, toPay.length, sumBonusPointsForRowIds(ids(toPay), rows, values)));
    }
    if (toUnpay.length > 0) dispatch(calculateDiscounts(selectInvoiceRows(getState(), invoiceNo), header));
  };

/** The card leaves the bill: what was paid with its points costs money again. */
export const revertBonusPointsPaidRows =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, rowIds?: readonly number[]): ThunkAction =>
  (dispatch, getState) => {
    const paid = selectInvoiceRows(getState(), invoiceNo).filter(
      (row) => isRowPaidWithBonusPoints(row) && (!rowIds || rowIds.includes(row.rowId)),
    );
    for (const [at, row] of paid.entries()) dispatch(edit(row, unpay(row), at === paid.length - 1));
  };
