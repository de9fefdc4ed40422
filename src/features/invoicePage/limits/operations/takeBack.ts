import type { ThunkAction } from '@/core/store/thunk';
import { roundQuantity } from '@/core/utils/numbers';
import { deleteInvoiceRow } from '@/features/billing/operations/deleteRows';
import { handleInvoiceRowChange, presentRow } from '@/features/billing/ordering/operations/changeRow';
import { editInvoiceRow } from '@/features/invoice/actions';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import type { CountedQuantities, Reduction } from '../rules/quantities';
import { buildSyncMap, planReductions } from '../rules/quantities';

/** The dish that a side dish belongs to remembers how many it has. */
const countInMaster =
  ({ rowId, invoiceNo, masterRowId }: InvoiceRow, quantity: number): ThunkAction =>
  (dispatch, getState) => {
    const master = masterRowId ? presentRow(getState(), { invoiceNo, rowId: masterRowId }) : undefined;
    if (!master?.modifiers?.length) return;
    const modifiers = master.modifiers.map((link) => (link.invoiceRowId === rowId ? { ...link, quantity } : link));
    dispatch(editInvoiceRow({ invoiceNo, rowId: master.rowId, modifiers }));
  };

/** The kitchen may take its time to hear of the row before: by then this one may hold more, or be gone. */
const reduce =
  ({ row, taken }: Reduction): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const present = presentRow(getState(), row);
    if (!present) return;
    const quantity = roundQuantity(present.quantity - taken);
    if (quantity <= 0) {
      await dispatch(deleteInvoiceRow(present));
      return;
    }
    const toKitchen = Math.max(0, roundQuantity((present.toLogicPrinter ?? 0) - taken));
    dispatch(handleInvoiceRowChange(present, 'quantity', quantity, toKitchen));
    dispatch(countInMaster(present, quantity));
  };

/** Takes what is too much of a product off its bill again; tells what its rows hold then. */
export const revertExcessQuantity =
  (
    productRows: readonly InvoiceRow[],
    rows: readonly InvoiceRow[],
    counted: CountedQuantities,
    excess: number,
  ): ThunkAction<Promise<CountedQuantities>> =>
  async (dispatch, getState) => {
    const kept = new Map(buildSyncMap(productRows));
    for (const reduction of planReductions(productRows, rows, counted, excess)) {
      const { row, quantity } = reduction;
      await dispatch(reduce(reduction));
      // Some rows can't go, such as gift cards where the law keeps them.
      if (selectInvoiceRows(getState(), row.invoiceNo).includes(row)) continue;
      if (quantity > 0) kept.set(row.rowId, quantity);
      else kept.delete(row.rowId);
    }
    return kept;
  };
