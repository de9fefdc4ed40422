import { dequal } from 'dequal/lite';
import { PosAction } from '@/core/constants/posActions';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import type { ModifierGroup, SelectedModifiers } from '@/features/catalog/types';
import { editInvoiceRow } from '@/features/invoice/actions';
import type { InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { Wish } from '../rules/wishes';
import { asOffered, chosenWishes, wishesOf, wishText, withWishes } from '../rules/wishes';
import { presentRow } from './changeRow';

type RowKey = Pick<InvoiceRow, 'invoiceNo' | 'rowId'>;

/** A wish costs nothing, so the bill's discounts stay. */
const setWishes =
  (row: InvoiceRow, wishes: readonly Wish[], actionCode: number): ThunkAction =>
  (dispatch) => {
    const { invoiceNo, rowId, productId } = row;
    dispatch(editInvoiceRow({ invoiceNo, rowId, ...withWishes(row, wishes) }, { calculateDiscounts: false }));
    const description = wishes.map(({ noteText }) => noteText).join(',');
    dispatch(addLog(composeLog(actionCode, { invoice: invoiceNo, productId, description })));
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
