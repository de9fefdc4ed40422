import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { openingQuestions } from '@/features/billing/questions/rules/openingQuestions';
import { companyOfInvoice } from '@/features/clients/rules/invoiceClient';
import { getInvoiceClientIds } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { isPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import { selectDineMode } from '@/features/webOrders/selectors';
import { selectHasGuestNumbers } from '../../guests/selectors';
import type { PageChoices, PageLayers } from '../../types';

/** Where the waiter was: at the course of the last row that has one. */
const courseOf = ({ mealCourses }: RootState, rows: readonly InvoiceRow[]): number =>
  mealCourses.list.length === 0 ? 0 : (rows.findLast(({ mealCourse }) => !!mealCourse)?.mealCourse ?? 1);

const guestOf = (state: RootState, rows: readonly InvoiceRow[]): number =>
  selectHasGuestNumbers(state) ? (getInvoiceClientIds(rows).at(-1) ?? 1) : 1;

/** Those of the company that the bill is for, once it was read. */
export function selectCompanyPrices(state: RootState, invoiceNo: number): number | null {
  const invoice = selectInvoice(state, invoiceNo);
  return (invoice && companyOfInvoice(state.clientCards.selectedClient, invoice)?.salePriceGid) || null;
}

/** The prices that the bill's company has, or that go with how the guests eat. */
export const findForcedPriceClass =
  (invoiceNo: number): ThunkAction<number | null> =>
  (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    if (!invoice) return null;
    const dineMode = selectDineMode(state, invoice.invoiceDineMode);
    const dineModePrices = dineMode?.usableInCurrentSalePoint ? dineMode.salePriceGid : null;
    const wanted = [selectCompanyPrices(state, invoiceNo), dineModePrices];
    return wanted.find((salePriceGid) => !!salePriceGid && dispatch(isPriceClassInForce(salePriceGid))) ?? null;
  };

/** What the next row gets when a bill is opened, and what has to be answered first. */
export const openingChoices =
  (invoiceNo: number): ThunkAction<Partial<PageChoices & PageLayers>> =>
  (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    const rows = selectInvoiceRows(state, invoiceNo);
    const configToRequest = invoice && openingQuestions(state, invoice);
    return {
      selectedMealCourse: courseOf(state, rows),
      selectedClient: guestOf(state, rows),
      forcedSalePriceGid: dispatch(findForcedPriceClass(invoiceNo)),
      dialogs: configToRequest ? [{ name: 'openingQuestions', told: { configToRequest } }] : [],
    };
  };
