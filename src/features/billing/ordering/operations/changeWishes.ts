import { dequal } from 'dequal/lite';
import { PosAction } from '@/core/constants/posActions';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { selectProduct } from '@/features/catalog/selectors';
import type { ModifierGroup, SelectedModifiers } from '@/features/catalog/types';
import { editInvoiceRow } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { isAtKitchen } from '@/features/printing/kitchen/known';
import { translate } from '@/translations/translate';
import type { Wish } from '../rules/wishes';
import { asOffered, chosenWishes, wishesOf, wishText, withWishes } from '../rules/wishes';
import { presentRow } from './changeRow';

type RowKey = Pick<InvoiceRow, 'invoiceNo' | 'rowId'>;

/** A second ticket would have the dish cooked twice, so the waiter tells the cooks. */
const tellIfAtKitchen =
  (row: InvoiceRow, wishes: readonly Wish[]): ThunkAction =>
  (_, getState) => {
    const state = getState();
    if (!isAtKitchen(state, row)) return;
    const { invoiceNo, rowId, productId } = row;
    const tableId = selectInvoice(state, invoiceNo)?.tableId;
    const i18nOptions = {
      product: selectProduct(state, productId)?.productName ?? '',
      place: tableId
        ? translate('labels.numbered.table', { number: tableId })
        : translate('labels.receipts.orderOf', { invoiceNo }),
      wishes: wishText(wishes) || translate('labels.noSpecialRequests2'),
    };
    const about = `wishes of row ${rowId}`;
    showToaster('labels.invoiceRow.tellTheCooks', { type: 'warning', untilRead: true, about, i18nOptions });
  };

/** A wish costs nothing, so the bill's discounts stay. */
const setWishes =
  (row: InvoiceRow, wishes: readonly Wish[], actionCode: number): ThunkAction =>
  (dispatch) => {
    const { invoiceNo, rowId, productId } = row;
    dispatch(editInvoiceRow({ invoiceNo, rowId, ...withWishes(row, wishes) }, { calculateDiscounts: false }));
    const description = wishes.map(({ noteText }) => noteText).join(',');
    dispatch(addLog(composeLog(actionCode, { invoice: invoiceNo, productId, description })));
    dispatch(tellIfAtKitchen(row, wishes));
  };

/** Takes one wish off a row; `at` is its place among the wishes, for two of them may read the same. */
export const removeWish =
  (key: RowKey, at: number): ThunkAction =>
  (dispatch, getState) => {
    const row = presentRow(getState(), key);
    if (row) dispatch(setWishes(row, wishesOf(row).toSpliced(at, 1), PosAction.specialWishChange));
  };

const hasSameTexts = (a: readonly Wish[], b: readonly Wish[]): boolean => {
  const textsOf = (wishes: readonly Wish[]) => wishes.map(({ noteText }) => noteText).toSorted();
  return dequal(textsOf(a), textsOf(b));
};

/** Gives a row the wishes that were chosen for it. */
export const chooseWishes =
  (key: RowKey, groups: readonly ModifierGroup[], selected: SelectedModifiers): ThunkAction =>
  (dispatch, getState) => {
    const row = presentRow(getState(), key);
    if (!row) return;
    const after = chosenWishes(groups, selected);
    if (hasSameTexts(asOffered(wishesOf(row), groups), after)) {
      void addPosLog(`Confirm Invoice Row Specialwishes - nothing changed: ${wishText(after)}`);
      return;
    }
    void addPosLog(`Confirm Invoice Row Specialwish change: ${wishText(after)}`);
    dispatch(setWishes(row, after, PosAction.specialWishesChosen));
  };
