import { errorCodeOf, statusOf, wasRefused } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { redeemDiscountCode } from '@/features/discounts/operations/discountCodes';
import { selectInvoice } from '@/features/invoice/selectors';
import type { DiscountCodeUsage } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { lookAtBill } from './lookAtBill';

const log = (action: number, invoice: number, { discountCode, discountId }: DiscountCodeUsage) =>
  addLog(composeLog(action, { description: discountCode, invoice, quantity: discountId }));

/** The guest's code was redeemed for this bill. */
const applyDiscountCodeToInvoice =
  (invoiceNo: number, discountCodeUse: DiscountCodeUsage): ThunkAction =>
  (dispatch) => {
    dispatch({ type: 'Invoice/ADD_DISCOUNT_CODE_USE', payload: { invoiceNo, discountCodeUse } });
    dispatch(log(PosAction.redeemDiscountCode, invoiceNo, discountCodeUse));
  };

const USED = 'DiscountCode_DiscountCodeUsed';

const isSameCode = (a: string, b: string): boolean => a.trim().toUpperCase() === b.trim().toUpperCase();

/** Looks at the bill: the guest's code may have been taken for it, and only the answer been lost. */
const findRedeemed =
  (invoiceNo: number, code: string): ThunkAction<Promise<DiscountCodeUsage | undefined>> =>
  async (dispatch, getState) => {
    await dispatch(lookAtBill(invoiceNo));
    const uses = selectInvoice(getState(), invoiceNo)?.discountCodeUsages;
    return uses?.find(({ discountCode }) => isSameCode(discountCode, code));
  };

/** Takes a guest's code for a bill. Rejects when the back office refuses it, or can't be asked. */
export const redeemForInvoice =
  (invoiceNo: number, code: string): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    let use: DiscountCodeUsage | undefined;
    try {
      use = await redeemDiscountCode(code, invoiceNo);
    } catch (error) {
      const isUnclear = !wasRefused(error) || errorCodeOf(error) === USED;
      use = isUnclear ? await dispatch(findRedeemed(invoiceNo, code)).catch(() => undefined) : undefined;
      if (!use) throw error;
    }
    dispatch(applyDiscountCodeToInvoice(invoiceNo, use));
  };

/** What isn't there any more has been given back already: only the answer was lost. */
const giveBack = async ({ rowId }: DiscountCodeUsage): Promise<void> => {
  try {
    await sendWrite('delete', `DiscountCodes/Usages/${rowId}`);
  } catch (error) {
    if (statusOf(error) !== 404) throw error;
  }
};

/** Gives the guest the code back. It stays on the bill when the back office can't be told. */
export const removeDiscountCodeFromInvoice =
  (invoiceNo: number, use: DiscountCodeUsage): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await giveBack(use);
    dispatch(log(PosAction.removeDiscountCode, invoiceNo, use));
    dispatch({ type: 'Invoice/REMOVE_DISCOUNT_CODE_USE', payload: { invoiceNo, discountCodeUseId: use.rowId } });
  };

export const removeAllInvoiceDiscountCodes =
  (invoiceNo: number, uses: readonly DiscountCodeUsage[]): ThunkAction =>
  (dispatch) => {
    for (const use of uses) {
      dispatch(removeDiscountCodeFromInvoice(invoiceNo, use)).catch((error) =>
        console.error(`Discount code ${use.discountCode} not given back`, error),
      );
    }
  };
