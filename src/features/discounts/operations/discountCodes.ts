import { sendData, sendForAny } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { resolveClientCardForReceipt } from '@/features/clients/rules/invoiceClient';
import type { DiscountCodeUsage, GeneratedDiscountCode, Invoice, InvoiceRow } from '@/features/invoice/types';
import { handleAddLogsBulk } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { EarnedCodes } from '../rules/codeRules';
import { findValidDiscountCodeRules } from '../rules/codeRules';

/** Takes a guest's code for a bill. The back office refuses one that was used before, has ended or is unknown. */
export const redeemDiscountCode = (discountCode: string, invoiceNo: number): Promise<DiscountCodeUsage> =>
  sendData('post', 'DiscountCodes/Redeem', { discountCode, invoiceNo });

/** What a bill earns at this moment: the rules by their id, each with its number of codes. */
export const findEarnedDiscountCodes =
  (invoice: Invoice, rows: readonly InvoiceRow[]): ThunkAction<Record<number, EarnedCodes>> =>
  (_dispatch, getState) => {
    const { discounts, clientCards, config } = getState();
    return findValidDiscountCodeRules(discounts.discountCodeRules, invoice, rows, {
      relations: discounts,
      client: resolveClientCardForReceipt(clientCards.selectedClient, invoice),
      now: new Date(),
      precision: config.salePricePrecision,
    });
  };

/** Asks for codes for the guest's later visits: how many by which rule. */
export const generateDiscountCodes =
  (
    { invoiceNo }: Pick<Invoice, 'invoiceNo'>,
    ruleToQuantityDict: Record<number, number>,
  ): ThunkAction<Promise<GeneratedDiscountCode[]>> =>
  async (dispatch) => {
    const body = { invoiceNo, ruleToQuantityDict };
    const codes =
      (await sendForAny<GeneratedDiscountCode[]>('post', 'DiscountCodes/GenerateDiscountCodes', body)) ?? [];
    if (codes.length > 0) {
      const logs = codes.map(({ discountCode }) =>
        composeLog(PosAction.createDiscountCode, { description: discountCode, invoice: invoiceNo }),
      );
      dispatch(handleAddLogsBulk(logs));
    }
    return codes;
  };
