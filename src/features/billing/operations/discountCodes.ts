import { sendWrite } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import type { DiscountCodeUsage } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';

const log = (action: number, invoice: number, { discountCode, discountId }: DiscountCodeUsage) =>
  addLog(composeLog(action, { description: discountCode, invoice, quantity: discountId }));

/** The guest's code was redeemed for this bill. */
export const applyDiscountCodeToInvoice =
  (invoiceNo: number, discountCodeUse: DiscountCodeUsage): ThunkAction =>
  (dispatch) => {
    dispatch({ type: 'Invoice/ADD_DISCOUNT_CODE_USE', payload: { invoiceNo, discountCodeUse } });
    dispatch(log(PosAction.redeemDiscountCode, invoiceNo, discountCodeUse));
  };

/** Gives the guest the code back. It stays on the bill when the back office can't be told. */
export const removeDiscountCodeFromInvoice =
  (invoiceNo: number, use: DiscountCodeUsage): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await sendWrite('delete', `DiscountCodes/Usages/${use.rowId}`);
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
