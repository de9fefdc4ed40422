import type { ThunkAction } from '@/core/store/thunk';
import { showEstVatChangeWarning } from '@/core/toaster/estVatWarning';
import type { Product, SelectedModifiers } from '@/features/catalog/types';
import { setting } from '@/features/config/settings';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import type { PriceClass } from '@/features/discounts/types';
import { addRowsBulk } from '@/features/invoice/actions';
import { withNewIds } from '@/features/invoice/rules/families';
import { isTare, setHasTare } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import { getPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import type { TareOf } from '../rules/sideDishes';
import { buildDishRows } from '../rules/sideDishes';
import { buildTareRow, findTare } from '../rules/tareRow';
import type { AddRowOptions, NewRow, Units } from '../types';

const OLD_VAT = 20;

/** Estonia has changed its rate; a product that still has the old one should be put right. */
const warnOfOldVat =
  (rows: readonly NewRow[]): ThunkAction =>
  (dispatch, getState) => {
    const hasOldVat = rows.some(({ vat }) => vat === OLD_VAT);
    if (hasOldVat && setting(getState(), 'nationalLang') === 'EST') {
      dispatch(showEstVatChangeWarning());
    }
  };

/** Deposits are sold at the prices of this moment; most products have none, and then nobody asks for those. */
const tareFinder =
  (forcedSalePriceGid: AddRowOptions['forcedSalePriceGid']): ThunkAction<TareOf> =>
  (dispatch, getState) => {
    const { products } = getState().products;
    let inForce: PriceClass | null | undefined;
    return (row, units) => {
      const tare = isTare(row.rowStatus ?? 0) ? null : findTare(products, row.productId);
      if (!tare) return null;
      inForce ??= dispatch(getPriceClassInForce(forcedSalePriceGid));
      return buildTareRow(row, tare, inForce, units);
    };
  };

/**
 * Puts a product onto a bill, with its deposit where it has one, and gives the row's id. `units` is what the deposit is
 * counted by, where the row's quantity is a weight.
 */
export const addRow =
  (row: NewRow, options: AddRowOptions = {}, units: Units = {}): ThunkAction<number> =>
  (dispatch) => {
    const { ignoreTare, forcedSalePriceGid, revokeLastRow } = options;
    const { invoiceNo } = row;
    const rowId = row.rowId || dispatch(takeRowIds());
    const main = { ...row, rowId };
    const tare = ignoreTare ? null : dispatch(tareFinder(forcedSalePriceGid))(main, units);
    if (tare) main.rowStatus = setHasTare(main.rowStatus ?? 0);
    const rows = tare ? [main, { ...tare, rowId: dispatch(takeRowIds()) }] : [main];
    if (tare || revokeLastRow === false) {
      dispatch(addRowsBulk(rows, invoiceNo, { revokeLastRow, addLogs: true, calculateDiscounts: true }));
    } else {
      dispatch({ type: 'InvoiceRow/ADD', params: main, invoiceNo, rowId });
    }
    dispatch(warnOfOldVat(rows));
    return rowId;
  };

/**
 * Puts a dish onto a bill with the side dishes and wishes chosen for it, and gives its row's id. `ownFields` hold for the
 * dish alone: its weight, or that it is given back.
 */
export const addRowWithSides =
  (
    { productId }: Pick<Product, 'productId'>,
    selected: SelectedModifiers,
    base: NewRow,
    ownFields: Partial<InvoiceRow> = {},
    options: AddRowOptions = {},
  ): ThunkAction<number> =>
  (dispatch, getState) => {
    const { ignoreTare, forcedSalePriceGid, revokeLastRow } = options;
    const findTareOf = dispatch(tareFinder(forcedSalePriceGid));
    const tareOf: TareOf = (row, units) => (ignoreTare && !row.masterRowId ? null : findTareOf(row, units));
    const dish = { base: { ...base, productId }, ownFields, selected };
    const numbered = buildDishRows(dish, getState().products.modifiers, tareOf);
    const first = dispatch(takeRowIds(numbered.length));
    const rows = withNewIds(numbered, first);
    dispatch(addRowsBulk(rows, base.invoiceNo, { revokeLastRow, addLogs: true, calculateDiscounts: true }));
    dispatch(warnOfOldVat(rows));
    return first;
  };
