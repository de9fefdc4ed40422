import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { roundQuantity } from '@/core/utils/numbers';
import { getProdAttribute } from '@/features/catalog/rules/attributes';
import type { ChosenModifier, ModifierGroup, SelectedModifiers } from '@/features/catalog/types';
import { editInvoiceRow } from '@/features/invoice/actions';
import { setLastRow } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow, RowModifier } from '@/features/invoice/types';
import { selectCurrentUser } from '@/features/waiter/selectors';
import { deleteInvoiceRow } from '../../operations/deleteRows';
import { isGiftCard } from '../../rules/isGiftCard';
import { getToLogicPrinterForQuantity } from '../rules/quantity';
import { planSides } from '../rules/sideChanges';
import { addRow } from './addRow';
import { changeRow, presentRow } from './changeRow';

type RowKey = Pick<InvoiceRow, 'invoiceNo' | 'rowId'>;

/**
 * Of how many units the side dishes go with a row: what is weighed is one dish. A ticket that pays is minus one on the bill,
 * and the guest still gets the drink that goes with it.
 */
const unitsOf =
  (row: InvoiceRow): ThunkAction<number> =>
  (_dispatch, getState) => {
    const state = getState();
    const { productId, quantity } = row;
    const { productAttributes } = state.products;
    const isWeighed = getProdAttribute(productAttributes, productId, 'product_scale_automation').booleanValue;
    return isWeighed || (quantity < 0 && isGiftCard(state, row)) ? 1 : quantity;
  };

const takeOff =
  (invoiceNo: number, { invoiceRowId }: RowModifier): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const side = invoiceRowId && presentRow(getState(), { invoiceNo, rowId: invoiceRowId });
    if (side) await dispatch(deleteInvoiceRow(side));
  };

const recount =
  (invoiceNo: number, { invoiceRowId, quantity: perUnit }: RowModifier, units: number): ThunkAction =>
  (dispatch, getState) => {
    const side = invoiceRowId && presentRow(getState(), { invoiceNo, rowId: invoiceRowId });
    if (!side) return;
    const quantity = roundQuantity(units * (perUnit ?? 1));
    dispatch(changeRow(side, { quantity, toLogicPrinter: getToLogicPrinterForQuantity(side, quantity) }));
  };

/** Puts a side dish onto the bill, and gives its link. */
const addSide =
  (master: InvoiceRow, item: ChosenModifier, units: number): ThunkAction<RowModifier> =>
  (dispatch, getState) => {
    const { id, modifierId, productId = null, noteText, price = 0, salePriceGid, vat, mealCourse } = item;
    const { invoiceNo, clientId } = master;
    const quantity = roundQuantity(units * (item.quantity ?? 1));
    const invoiceRowId = dispatch(
      addRow({
        invoiceNo,
        clientId,
        productId: productId ?? 0,
        masterRowId: master.rowId,
        mealCourse: mealCourse ?? master.mealCourse,
        vxUserId: selectCurrentUser(getState()).currentUser.vxUserId,
        rowStatus: setLastRow(0),
        discountEnabled: true,
        quantity,
        toLogicPrinter: quantity,
        plannedPrice: price,
        discountPrice: price,
        priceClass: salePriceGid ?? master.priceClass,
        vat: vat ?? 0,
      }),
    );
    return { headerId: modifierId, rowId: id, productId, noteText, invoiceRowId, quantity: item.quantity };
  };

/** Gives a row that stands on the bill the side dishes that were chosen for it. */
export const changeSides =
  (
    key: RowKey,
    groups: readonly ModifierGroup[],
    selected: SelectedModifiers,
    canRemoveSideRow: (rowId: number) => boolean,
  ): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const master = presentRow(getState(), key);
    if (!master) return;
    const { invoiceNo, rowId } = master;
    const units = dispatch(unitsOf(master));
    const plan = planSides(master.modifiers ?? [], { groups, selected, canRemoveSideRow });
    const isUnchanged = plan.removed.length + plan.recounted.length + plan.added.length === 0;
    if (isUnchanged) return;
    // Each takes its own link off the dish: the list of links comes last.
    for (const link of plan.removed) await dispatch(takeOff(invoiceNo, link));
    for (const link of plan.recounted) dispatch(recount(invoiceNo, link, units));
    const modifiers = [...plan.kept];
    try {
      for (const item of plan.added) modifiers.push(dispatch(addSide(master, item, units)));
    } catch (error) {
      void addPosErrorLog(`Not all side dishes were added to row ${rowId}: ${error}`);
    }
    if (!presentRow(getState(), key)) return;
    const hasSides = modifiers.some(({ productId }) => !!productId);
    dispatch(editInvoiceRow({ invoiceNo, rowId, modifiers, hasSides }));
  };
