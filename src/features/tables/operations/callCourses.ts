import { fetchData } from '@/core/api/fetchData';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { timeToSecond } from '@/core/utils/timeStamps';
import { sendInvoiceToBack } from '@/features/billing/operations/submitInvoice';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { printMealCoursesToKitchen } from '@/features/printing/kitchen/mealCourses';
import { selectHasRestingTicket } from '@/features/printing/queue/tickets';
import { cookedRows } from '../courses/groups';

/** Calls courses of a bill from the kitchen: the guests are ready for them. */
export const sendMealCoursesToKitchen =
  (
    rows: readonly InvoiceRow[] | null | undefined,
    invoice: Invoice | null | undefined,
    ids: readonly number[] = [],
  ): ThunkAction =>
  (dispatch, getState) => {
    if (!rows?.length || !invoice || ids.length === 0) return;
    const courses = ids.join(',');
    void addPosLog(`KitchenPrinterActions.sendMealCoursesToKitchen => Sending courses ${courses} to kitchen`);
    const cooked = cookedRows(rows, getState().config.serviceCharge);
    const wanted = cooked.filter(({ mealCourse }) => ids.includes(mealCourse || 0));
    if (wanted.length === 0) return;
    // Called without an order, a dish could be taken off the bill again while it is being cooked.
    const isUnordered = cooked.some(({ toLogicPrinter }) => !!toLogicPrinter);
    if (isUnordered || selectHasRestingTicket(getState(), invoice.invoiceNo)) {
      dispatch(sendInvoiceToBack(invoice.invoiceNo));
    }
    dispatch(printMealCoursesToKitchen(wanted, invoice));
    const body = { invoice: invoice.invoiceNo, ids, sent: timeToSecond() };
    dispatch({ type: 'SEND_MEAL_COURSE', meta: { offline: { effect: { url: 'MealCourses', method: 'POST', body } } } });
  };

/** When each course of a bill was called last, by its id; one that never was is missing. */
export const getMealCourseToKitchenTimes = async (invoice: number): Promise<Record<number, string>> =>
  (await fetchData<Record<number, string> | null>('MealCourses/ToKitchen', { invoice })) ?? {};
