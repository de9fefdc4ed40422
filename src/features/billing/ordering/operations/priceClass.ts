import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { roundQuantity } from '@/core/utils/numbers';
import type { Product } from '@/features/catalog/types';
import { setting } from '@/features/config/settings';
import type { PriceClass } from '@/features/discounts/types';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { getPriceClassInForce, isPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import type { Repricing } from '../rules/repricing';
import { repriceRows } from '../rules/repricing';

const findTarget =
  (salePriceGid: number | null | undefined): ThunkAction<PriceClass | null> =>
  (dispatch, getState) => {
    if (!salePriceGid) return dispatch(getPriceClassInForce());
    const wanted = getState().discounts.salePriceGroupsWithPrices[salePriceGid];
    return wanted && dispatch(isPriceClassInForce(salePriceGid)) ? wanted : null;
  };

function logOf({ row, fields }: Repricing, product: Product | undefined) {
  const { productId, invoiceNo: invoice, quantity, plannedPrice, discountPrice } = row;
  return composeLog(PosAction.priceChange, {
    productId,
    invoice,
    quantity: roundQuantity((discountPrice ?? plannedPrice) * quantity),
    actionSum: roundQuantity(fields.plannedPrice * quantity),
    description: `Price change ${product?.productOriginalName ?? product?.productName}`,
  });
}

/**
 * Gives the rows of a bill the prices of a class, such as that of the client who was just added. Without one, those rows
 * whose own class no longer holds get the prices that hold now, and so do those in the class that is `givenUp`. Some shops
 * keep to a company's prices though they change none for others: `isForCompany` when its prices come or go.
 */
export const handleEditRowsPriceClass =
  (
    salePriceGid: number | null | undefined,
    rows: readonly InvoiceRow[],
    givenUp: number | null = null,
    isForCompany = false,
  ): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const isEnforced = isForCompany && !!state.config.transferClientConfigs.enforceClPriceclass?.booleanValue;
    if (rows.length === 0 || !(isEnforced || setting(state, 'changePriceWithPrGrp'))) return;
    const target = dispatch(findTarget(salePriceGid));
    if (!target) return;
    const { products, modifiers } = state.products;
    const isWantedFor = ({ priceClass }: InvoiceRow) =>
      !!salePriceGid || priceClass === givenUp || !dispatch(isPriceClassInForce(priceClass));
    // What was paid for on the web isn't marked as paid: it only takes no discounts.
    const isPaidOnWeb = ({ invoiceNo, discountEnabled }: InvoiceRow) =>
      !discountEnabled && !!selectInvoice(state, invoiceNo)?.payments.some(({ fromWeb }) => fromWeb);
    // What the guests pay for being served follows their prices by itself.
    const isCharge = ({ productId }: InvoiceRow) => productId === state.config.serviceCharge?.productId;
    const sold = rows.filter((row) => !isCharge(row) && !isPaidOnWeb(row));
    const repriced = repriceRows(sold, { target, products, modifiers, isWantedFor, isForCompany });
    const changes = repriced.map(({ row, fields }) => ({ ...fields, invoiceNo: row.invoiceNo, rowId: row.rowId }));
    dispatch(editInvoiceRowsBulk(changes));
    for (const each of repriced) dispatch(addLog(logOf(each, products[each.row.productId])));
  };
