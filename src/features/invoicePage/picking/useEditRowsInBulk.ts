import { useDispatch } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { changeRow, presentRow } from '@/features/billing/ordering/operations/changeRow';
import type { InvoiceRow } from '@/features/invoice/types';
import { mayChangeGuests } from '../guests/mayChangeGuests';
import { useInvoicePageContext } from '../pageContext';

type Place = Partial<Pick<InvoiceRow, 'clientId' | 'mealCourse'>>;

/** A side dish has moved already with the row that it hangs on. */
const move =
  (invoiceNo: number, rowIds: readonly number[], place: Place): ThunkAction =>
  (dispatch, getState) => {
    if (place.clientId !== undefined && !dispatch(mayChangeGuests(invoiceNo))) return;
    for (const rowId of rowIds) {
      const row = presentRow(getState(), { invoiceNo, rowId });
      const { clientId = row?.clientId, mealCourse = row?.mealCourse } = place;
      if (row && (clientId !== row.clientId || mealCourse !== row.mealCourse)) dispatch(changeRow(row, place));
    }
  };

/** Gives all rows that are picked to another guest or course, and ends the picking. */
export function useEditRowsInBulk(): (place: Place) => void {
  const dispatch = useDispatch();
  const { invoiceNo, picked, setBulkActionsActive } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    picked: page.selectedRowIds,
    setBulkActionsActive: page.setBulkActionsActive,
  }));
  return (place) => {
    dispatch(move(invoiceNo, picked, place));
    setBulkActionsActive(false);
  };
}
