import { PosAction } from '@/core/constants/posActions';
import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundQuantity } from '@/core/utils/numbers';
import { getProdAttribute } from '@/features/catalog/rules/attributes';
import { editInvoiceRow, editInvoiceRowsBulk } from '@/features/invoice/actions';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRowChange, RowOptions } from '@/features/invoice/stateTypes';
import type { InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { followPlace, followQuantity } from '../rules/followers';
import { getToLogicPrinterForQuantity, withinReturn } from '../rules/quantity';
import { discountsFor } from '../rules/rowDiscounts';

type RowKey = Pick<InvoiceRow, 'invoiceNo' | 'rowId'>;

const PRICED_BY: readonly (keyof InvoiceRow)[] = [
  'quantity',
  'plannedPrice',
  'discountPrice',
  'manualDiscounts',
  'editableDiscountValue',
  'priceClass',
];

/** As it is now: a screen may still show it as it was before the last press. */
export const presentRow = (state: RootState, { invoiceNo, rowId }: RowKey): InvoiceRow | undefined =>
  selectInvoiceRows(state, invoiceNo).find((row) => row.rowId === rowId);

/** What changes with the row on the rows that hang on it. */
export function followersOf(state: RootState, row: InvoiceRow, fields: Partial<InvoiceRow>): InvoiceRowChange[] {
  const { quantity, toLogicPrinter, clientId, mealCourse } = fields;
  const rows = selectInvoiceRows(state, row.invoiceNo);
  const { products, productAttributes } = state.products;
  const isWeighed = () => getProdAttribute(productAttributes, row.productId, 'product_scale_automation').booleanValue;
  if (quantity !== undefined && !isWeighed()) {
    const toKitchen = toLogicPrinter === undefined ? 0 : toLogicPrinter - (row.toLogicPrinter ?? 0);
    return followQuantity(row, { quantity, toKitchen }, rows, products);
  }
  if (clientId !== undefined) return followPlace(row, { clientId }, rows);
  return mealCourse === undefined ? [] : followPlace(row, { mealCourse }, rows);
}

const logCourses =
  (changes: readonly InvoiceRowChange[], before: readonly InvoiceRow[]): ThunkAction =>
  (dispatch) => {
    for (const { rowId, mealCourse } of changes) {
      const { invoiceNo: invoice, productId, mealCourse: quantity } = before.find((row) => row.rowId === rowId) ?? {};
      const fields = { description: 'Meal course change', invoice, productId, quantity, actionSum: mealCourse };
      dispatch(addLog(composeLog(PosAction.mealCourseChange, fields)));
    }
  };

function log({ invoiceNo, rowId }: RowKey, fields: Partial<InvoiceRow>, { calculateDiscounts }: RowOptions): void {
  const { toLogicPrinter, ...others } = fields;
  const values = Object.entries(others).map(([name, value]) => `${name}=${value}`);
  const rest = `toLogicPrinter=${toLogicPrinter} calculateDiscounts=${calculateDiscounts}`;
  void addPosLog(`handleInvoiceRowChange: ${invoiceNo} ${rowId} ${values.join(' ')} ${rest}`);
}

/** What a row's discounts take off follows its quantity, also where a printed bill or a payment has fixed its price. */
const withDiscounts = (changes: readonly InvoiceRowChange[], rows: readonly InvoiceRow[]): InvoiceRowChange[] =>
  changes.map((change) => {
    const row = change.quantity === undefined ? undefined : rows.find(({ rowId }) => rowId === change.rowId);
    return row ? { ...discountsFor(row, change.quantity ?? 0), ...change } : change;
  });

/** Changes a row, and with it the side dishes and the deposit that hang on it. */
export const changeRow =
  (key: RowKey, fields: Partial<InvoiceRow>, calculateDiscounts?: boolean): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const row = presentRow(state, key);
    if (!row) return;
    const { invoiceNo, rowId } = row;
    const own = { ...fields, invoiceNo, rowId };
    const changes = withDiscounts([own, ...followersOf(state, row, fields)], selectInvoiceRows(state, invoiceNo));
    const options = { calculateDiscounts: calculateDiscounts ?? PRICED_BY.some((field) => field in fields) };
    const [only = own, ...others] = changes;
    if (others.length > 0) dispatch(editInvoiceRowsBulk(changes, options));
    else dispatch(editInvoiceRow(only, options));
    if (fields.mealCourse !== undefined) dispatch(logCourses(changes, selectInvoiceRows(state, invoiceNo)));
    log(row, fields, options);
  };

/** One field of a row. `toLogicPrinter` is what the kitchen still has to hear; without it that stays as it is. */
export const handleInvoiceRowChange = <F extends keyof InvoiceRow>(
  row: RowKey,
  field: F,
  value: InvoiceRow[F],
  toLogicPrinter?: number,
  calculateDiscounts?: boolean,
): ThunkAction =>
  changeRow(row, { [field]: value, ...(toLogicPrinter === undefined ? {} : { toLogicPrinter }) }, calculateDiscounts);

const step =
  (key: RowKey, by: 1 | -1): ThunkAction =>
  (dispatch, getState) => {
    const row = presentRow(getState(), key);
    if (!row) return;
    const quantity = withinReturn(row, roundQuantity(row.quantity + by));
    if (quantity === row.quantity) return;
    const toLogicPrinter = getToLogicPrinterForQuantity(row, quantity);
    dispatch(changeRow(row, { quantity, toLogicPrinter }));
  };

export const increaseInvoiceRowQuantity = (row: RowKey): ThunkAction => step(row, 1);
export const decreaseInvoiceRowQuantity = (row: RowKey): ThunkAction => step(row, -1);
