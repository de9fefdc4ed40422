import { CREDIT_BILL } from '@/core/constants/codes';
import { ProductTypeId } from '@/core/constants/enums';
import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectProduct } from '@/features/catalog/selectors';
import { setting } from '@/features/config/settings';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk, editInvoiceRowsBulk } from '@/features/invoice/actions';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { setQuantityDecreaseForbidden, setQuantityIncreaseForbidden } from '@/features/invoice/rules/rowStatus';
import { mayBeStored } from '@/features/invoice/rules/stored';
import { isOpen, selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { getPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { selectDineMode } from '@/features/webOrders/selectors';
import { takeBackRows } from '../../operations/deleteRows';
import { handleCalculateInvoiceSum } from '../../operations/sums';
import { takeOffRows } from '../../operations/takeOffRows';
import type { ChargePlan } from '../rules/plan';
import { planServiceCharge } from '../rules/plan';

/** What was ordered from outside, or is given back, isn't served at a table. */
const isServed = (state: RootState, header: Invoice): boolean =>
  !header.referenceNo &&
  !header.fromOrder &&
  header.invoiceMode !== CREDIT_BILL &&
  isOpen(header) &&
  // Signed as it is.
  !header.own.signing &&
  !selectDineMode(state, header.invoiceDineMode)?.disableServiceCharge;

const addMissing =
  (invoiceNo: number, productId: number, missing: ChargePlan['missing'], vxUserId: number): ThunkAction =>
  (dispatch, getState) => {
    const priceClass = missing.length > 0 ? dispatch(getPriceClassInForce()) : null;
    if (!priceClass) return;
    const first = dispatch(takeRowIds(missing.length));
    const rows = missing.map(({ clientId, price }, at) => ({
      invoiceNo,
      productId,
      clientId,
      quantity: 1,
      priceClass: priceClass.salePriceGid,
      plannedPrice: price,
      discountPrice: price,
      mealCourse: 0,
      vxUserId,
      rowId: first + at,
      rowStatus: setQuantityIncreaseForbidden(setQuantityDecreaseForbidden(0)),
      vat: selectProduct(getState(), productId)?.vat ?? 0,
      discountEnabled: false,
      discounts: [],
    }));
    dispatch(addRowsBulk(rows, invoiceNo, { revokeLastRow: false }));
  };

/** Where the law lets no sold row disappear, that holds for the charge, too. */
const takeOffSurplus =
  (invoiceNo: number, surplus: readonly InvoiceRow[], vxUserId: number): ThunkAction =>
  (dispatch, getState) => {
    const sold = setting(getState(), 'enableLVFiscal') ? surplus.filter(mayBeStored) : [];
    if (sold.length > 0) dispatch(takeBackRows(sold));
    const others = surplus.filter((row) => !sold.includes(row));
    dispatch(takeOffRows(others, invoiceNo, { vxUserId, options: { calculateDiscounts: false } }));
  };

/** Its product says what goes with it; gift cards stand for money alone. */
const isTicket = ({ products }: RootState, productId: number): boolean =>
  (products.productModifierRelations[productId] ?? []).length > 0;

/**
 * Nobody is served a gift card, or served less for paying with one; nor for what is left of it beyond the bill. What a ticket
 * includes is served, and costs nothing any more when the guest comes with it: its service is paid as it is sold.
 */
const isGiftCardMoney = (state: RootState, { voucherNo, productId }: InvoiceRow): boolean =>
  !!voucherNo ||
  (selectProduct(state, productId)?.productTypeId === ProductTypeId.GiftCard && !isTicket(state, productId)) ||
  productId === state.config.returnGiftProductConfig.intValue;

/** What is to be done, if anything is. */
function planOf(state: RootState, invoiceNo: number): ChargePlan | undefined {
  const { serviceCharge } = state.config;
  const header = selectInvoice(state, invoiceNo);
  if (!serviceCharge || !header || !isServed(state, header) || !selectProduct(state, serviceCharge.productId)) return;
  const halted = activeInvoice().serviceChargeHaltedClients[invoiceNo] ?? [];
  const settings = { serviceCharge, halted, products: state.products.products };
  const rows = selectInvoiceRows(state, invoiceNo).filter((row) => !isGiftCardMoney(state, row));
  const plan = planServiceCharge(rows, settings);
  return plan.changes.length + plan.surplus.length + plan.missing.length > 0 ? plan : undefined;
}

/**
 * Guests are charged for what isn't on the bill any more. Where one has no charge at all somebody has taken it off, maybe at
 * another till, and it mustn't come back by itself.
 */
export const isChargeStale = (state: RootState, invoiceNo: number): boolean =>
  planOf(state, invoiceNo)?.missing.length === 0;

const bringUpToDate =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const { serviceCharge } = state.config;
    const header = selectInvoice(state, invoiceNo);
    const plan = planOf(state, invoiceNo);
    if (!serviceCharge || !header || !plan) return;
    const vxUserId = selectActiveWaiter(state)?.vxUserId ?? header.vxUserId;
    dispatch(editInvoiceRowsBulk(plan.changes, { calculateDiscounts: false }));
    dispatch(takeOffSurplus(invoiceNo, plan.surplus, vxUserId));
    dispatch(addMissing(invoiceNo, serviceCharge.productId, plan.missing, vxUserId));
    dispatch(handleCalculateInvoiceSum(invoiceNo));
  };

/** Bills at work, each with whether it was asked for again meanwhile: its own rows set off the next question. */
const running = perStore(() => new Map<number, boolean>());

/** Brings the service charge of each guest of a bill up to date. */
export const calculateServiceCharge =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    const runs = running();
    const isRunning = runs.has(invoiceNo);
    runs.set(invoiceNo, isRunning);
    if (isRunning) return;
    try {
      do {
        runs.set(invoiceNo, false);
        dispatch(bringUpToDate(invoiceNo));
      } while (runs.get(invoiceNo));
    } finally {
      runs.delete(invoiceNo);
    }
  };
