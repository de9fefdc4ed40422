import { DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE } from '@/core/constants/codes';
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { addDiscountToInvoice, removeDiscountFromInvoice } from '@/features/discounts/actions';
import { isTyped, keptValue } from '@/features/discounts/rules/manual';
import type { Discount } from '@/features/discounts/types';
import { editInvoiceRow } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import type { LogFields } from '@/features/logs/rules/composeLog';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectCurrentUser } from '@/features/waiter/selectors';
import { presentRow } from '../ordering/operations/changeRow';
import { changeInvoice } from './changeInvoice';

const logGiven = (discountId: number, of: LogFields) =>
  addLog(composeLog(PosAction.discount, { ...of, description: 'Adding discount', quantity: discountId }));
const logTakenBack = (of: LogFields) =>
  addLog(composeLog(PosAction.removeManualDiscountsAndClientInfo, { ...of, description: 'Removing discount' }));

const byUser =
  (invoice: number): ThunkAction<LogFields> =>
  (_dispatch, getState) => ({ invoice, vxUserId: selectCurrentUser(getState()).currentUser.vxUserId ?? null });

/** A bill has one typed value: it belongs to the one discount that was typed. */
const typedOnBill =
  (invoiceNo: number): ThunkAction<number | undefined> =>
  (_dispatch, getState) => {
    const { discounts } = getState().discounts;
    const typed = new Set(discounts.filter(isTyped).map(({ discountId }) => discountId));
    return selectInvoice(getState(), invoiceNo)?.manualDiscounts.find((discountId) => typed.has(discountId));
  };

/** Takes a discount off a whole bill that was given by hand. */
export const takeDiscountOff =
  (invoiceNo: number, discountId: number): ThunkAction =>
  (dispatch) => {
    dispatch(removeDiscountFromInvoice({ invoiceNo }, discountId));
    const isTypedLeft = dispatch(typedOnBill(invoiceNo)) !== undefined;
    dispatch(changeInvoice({ discount1: 0, ...(isTypedLeft ? {} : { editableDiscountValue: null }) }, invoiceNo));
    dispatch(logTakenBack(dispatch(byUser(invoiceNo))));
  };

export const takeTypedDiscountOff =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    const typed = dispatch(typedOnBill(invoiceNo));
    if (typed !== undefined) dispatch(takeDiscountOff(invoiceNo, typed));
  };

/** False when the bill has the discount already: a second press may come before the first was drawn. */
export const putDiscountOnBill =
  (invoiceNo: number, discountId: number, editableDiscountValue?: number): ThunkAction<boolean> =>
  (dispatch, getState) => {
    if (selectInvoice(getState(), invoiceNo)?.manualDiscounts.includes(discountId)) return false;
    const value = editableDiscountValue === undefined ? {} : { editableDiscountValue };
    dispatch(changeInvoice({ discount1: discountId, ...value }, invoiceNo));
    dispatch(addDiscountToInvoice({ invoiceNo }, discountId));
    return true;
  };

/** Gives a whole bill a discount; `typed` is how much, where that isn't settled. */
export const giveDiscount =
  (invoiceNo: number, discount: Discount, typed?: number): ThunkAction =>
  (dispatch) => {
    const { discountId } = discount;
    if (typed !== undefined) dispatch(takeTypedDiscountOff(invoiceNo));
    const value = typed === undefined ? undefined : keptValue(discount, typed);
    const isNew = dispatch(putDiscountOnBill(invoiceNo, discountId, value));
    if (isNew) dispatch(logGiven(discountId, dispatch(byUser(invoiceNo))));
  };

type RowKey = Pick<InvoiceRow, 'invoiceNo' | 'rowId'>;

const ofRow = ({ invoiceNo, productId }: InvoiceRow): LogFields => ({ invoice: invoiceNo, productId });

export const takeRowDiscountOff =
  (key: RowKey): ThunkAction =>
  (dispatch, getState) => {
    const row = presentRow(getState(), key);
    if (!row?.manualDiscounts?.length) return;
    const { invoiceNo, rowId } = row;
    const none = { manualDiscounts: [], editableDiscountValue: DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE };
    dispatch(editInvoiceRow({ invoiceNo, rowId, ...none }));
    dispatch(logTakenBack(ofRow(row)));
  };

/** Gives a row a discount, in the place of the one that it had. */
export const giveRowDiscount =
  (key: RowKey, discount: Discount, typed?: number): ThunkAction =>
  (dispatch, getState) => {
    const row = presentRow(getState(), key);
    if (!row) return;
    const { invoiceNo, rowId } = row;
    const { discountId } = discount;
    const editableDiscountValue =
      typed === undefined ? DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE : keptValue(discount, typed);
    if (row.manualDiscounts?.length) dispatch(logTakenBack(ofRow(row)));
    dispatch(editInvoiceRow({ invoiceNo, rowId, manualDiscounts: [discountId], editableDiscountValue }));
    dispatch(logGiven(discountId, ofRow(row)));
  };
