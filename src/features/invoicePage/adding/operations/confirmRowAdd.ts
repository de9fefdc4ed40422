/*
 * Builds the new row from the page's selections and the settled price, then dispatches it to the
 * bill, with side dishes where any were chosen. Fields meant for the master row alone, such as a
 * weight or a returned count, are kept apart from the shared row, so the plain quantity stays
 * available for the sides. Without a price nothing is added and the reason is logged.
 */
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import type { NewRow } from '@/features/billing/ordering/types';
import type { Product, SelectedModifiers } from '@/features/catalog/types';
import { setting } from '@/features/config/settings';
import { setLastRow } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import { selectCurrentUser } from '@/features/waiter/selectors';
import type { InvoicePageStore } from '../../pageContext';
import type { RowAnswers, SettledRow } from '../types';

/** The product with which the shop gives money back for what a guest returns. */
export const isReturnProduct = (state: RootState, productId: number): boolean =>
  setting(state, 'returnProduct') === productId;

/**
 * Groups with nothing picked count as no choice: { 4: [] } gives false, and so does a missing
 * object.
 */
const hasChoice = (selected: SelectedModifiers = {}): boolean =>
  Object.values(selected).some(({ length }) => length > 0);

/** Typed as "three come back", so it is minus three on the bill. */
const asReturned = ({ quantity, toLogicPrinter, ...own }: Partial<InvoiceRow>): Partial<InvoiceRow> => ({
  ...own,
  ...(quantity === undefined ? {} : { quantity: -quantity }),
  ...(toLogicPrinter === undefined ? {} : { toLogicPrinter: -toLogicPrinter }),
});

/** Puts a product onto the page's bill, now that all is known of its row. */
export const confirmRowAdd =
  (
    page: InvoicePageStore,
    product: Product,
    quantity: number,
    settled: SettledRow,
    { propsSpecificToMasterRowOnly = {}, selectedModifiers, referenceNo }: RowAnswers = {},
  ): ThunkAction =>
  (dispatch, getState) => {
    const { invoiceNo, selectedClient, selectedMealCourse, forcedSalePriceGid } = page.getState();
    const { productId } = product;
    // Only undefined stops the row; a price of 0 is sold.
    if (settled.plannedPrice === undefined) {
      void addPosErrorLog(`Product ${productId} has no price and isn't put onto invoice ${invoiceNo}`);
      return;
    }
    const isReturn = isReturnProduct(getState(), productId);
    // Only the master row's own fields change sign; the shared `quantity` stays positive.
    const own = isReturn ? asReturned(propsSpecificToMasterRowOnly) : propsSpecificToMasterRowOnly;
    // `settled` is spread last, so its fields win over the defaults listed before it.
    const row: NewRow = {
      invoiceNo,
      productId,
      clientId: selectedClient,
      mealCourse: selectedMealCourse,
      quantity,
      toLogicPrinter: quantity,
      discountPrice: settled.plannedPrice,
      vxUserId: selectCurrentUser(getState()).currentUser.vxUserId ?? 0,
      rowStatus: setLastRow(0),
      canChange: 3,
      discountEnabled: !isReturn,
      discounts: [],
      ...settled,
    };
    if (selectedModifiers && hasChoice(selectedModifiers)) {
      dispatch(addRowWithSides(product, selectedModifiers, row, own, { forcedSalePriceGid }));
    } else {
      const options = { forcedSalePriceGid, revokeLastRow: !settled.rowId };
      // `own` overrides the shared quantity: goods weighed at 0.35 get 0.35 on their row, while
      // the last argument still says 1.
      dispatch(addRow({ ...row, ...own }, options, { quantity, toLogicPrinter: quantity }));
    }
    // An empty reference number leaves the one on the bill as it is.
    if (referenceNo) dispatch(changeInvoice({ referenceNo }, invoiceNo));
  };
