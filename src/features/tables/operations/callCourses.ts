import { fetchData } from '@/core/api/fetchData';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { timeToSecond } from '@/core/utils/timeStamps';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { printMealCoursesToKitchen } from '@/features/printing/kitchen/mealCourses';

/** Calls courses of a bill from the kitchen: the guests are ready for them. */
export const sendMealCoursesToKitchen =
  (
    rows: readonly InvoiceRow[] | null | undefined,
    invoice: Invoice | null | undefined,
    ids: readonly number[] = [],
  ): ThunkAction =>
  (dispatch) => {
    if (!rows?.length || !invoice || ids.length === 0) return;
    const courses = ids.join(',');
    void addPosLog(`KitchenPrinterActions.sendMealCoursesToKitchen => Sending courses ${courses} to kitchen`);
    const wanted = rows.filter((row) => ids.includes(row.mealCourse || 0) && !isDeletedForFiscal(row.rowStatus));
    if (wanted.length === 0) return;
    dispatch(printMealCoursesToKitchen(wanted, invoice));
    const body = { invoice: invoice.invoiceNo, ids, sent: timeToSecond() };
    dispatch({ type: 'SEND_MEAL_COURSE', meta: { offline: { effect: { url: 'MealCourses', method: 'POST', body } } } });
  };

/** When each course of a bill was called last, by its id. */
export const getMealCourseToKitchenTimes = (invoice: number): Promise<Record<number, string>> =>
  fetchData('MealCourses/ToKitchen', { invoice });
