import { ModuleId } from '@/core/constants/moduleIds';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { isModuleActive } from '@/features/config/selectors';
import { findEarnedDiscountCodes, generateDiscountCodes } from '@/features/discounts/operations/discountCodes';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { selectInvoice, selectSoldRows } from '@/features/invoice/selectors';

/** The guest waits for the codes, but not for a back office that doesn't answer. */
const LONGEST_WAIT = 15_000;

/** How many codes for later visits the paid bill earns, by their rules; nothing once it has them. */
export const codesToEarn =
  (invoiceNo: number): ThunkAction<Record<number, number>> =>
  (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    const isDone = !invoice || !!invoice.generatedDiscountCodes?.length;
    if (isDone || !isModuleActive(state, ModuleId.discountCoupons)) return {};
    const earned = dispatch(findEarnedDiscountCodes(invoice, withoutTakenOff(selectSoldRows(state, invoiceNo))));
    return Object.fromEntries(Object.entries(earned).map(([rule, { amount }]) => [rule, amount]));
  };

/** Has them made, and puts them onto the bill. Without them the bill ends all the same. */
export const earnCodes =
  (invoiceNo: number, codes: Record<number, number>): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    try {
      const made = await withTimeLimit(LONGEST_WAIT, () => dispatch(generateDiscountCodes({ invoiceNo }, codes)));
      if (made.length > 0) dispatch(changeInvoice({ generatedDiscountCodes: made }, invoiceNo));
    } catch (error) {
      void addPosErrorLog(`InvoiceCloseModal.handleDiscountCodeGeneration: error ${(error as Error)?.message}`);
    }
  };
