import { addPosLog, isDebugLogEnabled } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { resolveClientCardForInvoice } from '@/features/clients/rules/invoiceClient';
import { findBonusDiscount } from '@/features/discounts/rules/bonusDiscount';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { bonusShare, earnsBonus } from '../rules/collectedBonus';

/** Writes down on the rows of a bill what bonus its client earns with them; nothing where they earn none. */
export const calculateClientCollectedBonus =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    if (!invoice) return;
    const { discounts, bonusLevels } = state.discounts;
    const card = resolveClientCardForInvoice(state.clientCards.selectedClient, invoice);
    const found = card && invoice.invoiceSum > 0 ? findBonusDiscount(card, discounts) : null;
    const share = found ? bonusShare(found, bonusLevels[found.discountId] ?? [], invoice.invoiceSum) : 0;
    const earned = (row: InvoiceRow): Partial<InvoiceRow> => {
      if (!found || !earnsBonus(row, found, state.discounts)) return { bonus: 0 };
      return { bonus: share * row.discountPrice * row.quantity, bonusDiscount: found.discountId };
    };
    const changes = selectInvoiceRows(state, invoiceNo).flatMap((row) => {
      const { bonus = 0, bonusDiscount = row.bonusDiscount } = earned(row);
      const isSame = bonus === (row.bonus ?? 0) && bonusDiscount === row.bonusDiscount;
      return isSame ? [] : [{ invoiceNo, rowId: row.rowId, bonus, bonusDiscount }];
    });
    if (changes.length > 0) dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
    if (card && isDebugLogEnabled()) {
      const what = `discountId=${found?.discountId} discountMultiplier=${share} rows=${JSON.stringify(changes)}`;
      void addPosLog(`calculateClientCollectedBonus: ${invoiceNo} client=${card.clientCardId} ${what}`, true);
    }
  };
