import { DiscountKind } from '@/core/constants/enums';
import { PosAction } from '@/core/constants/posActions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundQuantity } from '@/core/utils/numbers';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { selectDiscountData } from '@/features/discounts/selectors';
import { addRowsBulk, editInvoiceRowsBulk } from '@/features/invoice/actions';
import { withNewIds, withoutSides } from '@/features/invoice/rules/families';
import { carryOverExtraInfoJson } from '@/features/invoice/rules/reservation';
import { setSplit } from '@/features/invoice/rules/rowStatus';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { addLog, handleAddLogsBulk } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { asMoved } from '@/features/webOrders/rules/orderedRows';
import { selectStillToOrder } from '@/features/webOrders/selectors';
import { changeInvoice } from '../../operations/changeInvoice';
import { submitInvoice } from '../../operations/submitInvoice';
import { presentRows, takeOffRows } from '../../operations/takeOffRows';
import { asMovedUnpaid } from '../../rules/asUnpaid';

const MADE_BY_SPLIT = 1;

/** The typed "20 % off" holds for both bills; a typed amount would be given twice, and stays where it was given. */
function discountsOfPart(state: RootState, { manualDiscounts, editableDiscountValue }: Invoice): Partial<Invoice> {
  const { discounts } = selectDiscountData(state);
  const ofKind = (kind: number) =>
    new Set(discounts.flatMap(({ discountId, discountKind }) => (discountKind === kind ? discountId : [])));
  const [shares, amounts] = [ofKind(DiscountKind.PERCENT_UP_TO), ofKind(DiscountKind.AMOUNT_UP_TO)];
  return {
    manualDiscounts: manualDiscounts.filter((id) => !amounts.has(id)),
    ...(manualDiscounts.some((id) => shares.has(id)) ? { editableDiscountValue } : {}),
  };
}

/** The head of a bill as that of a part of it, for what the part will cost: a guest's code, too, stays where it was given. */
export const asPart = (state: RootState, source: Invoice): Invoice => ({
  ...source,
  editableDiscountValue: null,
  discountCodeUsages: [],
  ...discountsOfPart(state, source),
});

const headOfPart = (state: RootState, source: Invoice, invoiceNo: number): Partial<Invoice> => ({
  clientCardId: source.clientCardId,
  transferClientId: source.transferClientId,
  clientName: source.clientName,
  clientCardSnapshot: source.clientCardSnapshot ?? null,
  ...discountsOfPart(state, source),
  extraInfoJson: carryOverExtraInfoJson(source, invoiceNo) ?? null,
  invoiceMode: MADE_BY_SPLIT,
});

/** A new bill gets what follows from whose the other one is, and what was given on it. */
export const makePartOf =
  (source: Invoice, invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    dispatch(changeInvoice(headOfPart(getState(), source, invoiceNo), invoiceNo));
    const { company } = source.own;
    if (company) dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { company } });
  };

/** Puts rows of a bill onto a new one. They stay on the old one too until `updateInvoiceAfterSplit` takes them off. */
export const splitInvoiceByRowsV2 =
  (source: Invoice, chosen: readonly InvoiceRow[], invoiceNo: number, keepClientNumbers = false): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    // What was taken off since the screen was opened isn't charged again.
    const present = presentRows(state, source.invoiceNo, chosen);
    // A web order goes to the kitchen with the old bill, and without what has left that.
    const moving = asMoved(present, selectStillToOrder(state, source.invoiceNo));
    const unpaid = moving.map((row) => asMovedUnpaid(state, source, row));
    const copies = withNewIds(unpaid, dispatch(takeRowIds(unpaid.length))).map((row, at) => ({
      ...row,
      invoiceNo,
      clientId: keepClientNumbers ? row.clientId : 1,
      rowStatus: setSplit(row.rowStatus),
      oldRowId: moving[at]?.rowId,
    }));
    dispatch(makePartOf(source, invoiceNo));
    dispatch(addRowsBulk(copies, invoiceNo));
    dispatch({ type: 'Printing/ORDER_WENT_ON', from: source.invoiceNo, to: invoiceNo });
    const log = { invoice: source.invoiceNo, actionSum: copies.length, quantity: invoiceNo };
    dispatch(addLog(composeLog(PosAction.splitInvoice, { ...log, description: `New Invoice ${invoiceNo}` })));
  };

const logOfMoved = ({ invoiceNo, productId, quantity, discountPrice, plannedPrice }: InvoiceRow) =>
  composeLog(PosAction.deleteKitchenRow, {
    description: 'Row moved with split',
    invoice: invoiceNo,
    productId,
    quantity,
    actionSum: roundQuantity(quantity * (discountPrice ?? plannedPrice)),
  });

/** The new bills that have copies of these rows. */
const partsWith = (state: RootState, moved: ReadonlySet<number>): number[] =>
  [...state.invoiceRows.list.values()].flatMap((rows) => {
    const copy = rows.find(({ oldRowId }) => oldRowId && moved.has(oldRowId));
    return copy ? copy.invoiceNo : [];
  });

/**
 * Takes the rows that went to new bills off the old one. Then all of these bills go to the kitchen, for what it hasn't
 * heard of yet, and to the back office.
 */
export const updateInvoiceAfterSplit =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, movedRowIds: readonly number[], vxUserId: number): ThunkAction =>
  (dispatch, getState) => {
    const gone = new Set(movedRowIds);
    const moved = selectInvoiceRows(getState(), invoiceNo).filter(({ rowId }) => gone.has(rowId));
    dispatch(takeOffRows(moved, invoiceNo, { vxUserId, wentOn: true }));
    const forgotten = withoutSides(selectInvoiceRows(getState(), invoiceNo), gone);
    dispatch(editInvoiceRowsBulk(forgotten, { calculateDiscounts: false }));
    dispatch(changeInvoice({ statisticsFilled: false }, invoiceNo));
    for (const each of [...partsWith(getState(), gone), invoiceNo]) dispatch(submitInvoice(each));
    dispatch(handleAddLogsBulk(moved.map(logOfMoved)));
  };
