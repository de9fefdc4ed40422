/*
 * Collects into one keyword map what a layout may print of a bill. The invoice's own keywords are
 * worked out first, because their sum and order type decide whether a payment code is asked for
 * and whether web order details are read. The client's card is resolved next, and company, shop,
 * waiter, payments, discounts and VAT are joined in at the end. The payment code is the one step
 * that waits, and its failure leaves an empty keyword instead of stopping the receipt.
 */
import dayjs from 'dayjs';
import { OrderType } from '@/core/constants/enums';
import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { numberToFixed } from '@/core/utils/numbers';
import { resolveClientCardForReceipt } from '@/features/clients/rules/invoiceClient';
import type { SelectedClient } from '@/features/clients/types';
import type { InvoiceRow } from '@/features/invoice/types';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import { wayOfPaying, waysOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { translate } from '@/translations/translate';
import { defaultInvoiceReceiptLayout } from '../layout/defaults/invoice';
import type { KeywordMap, Keywords, PrintedClient, PrintedPayment } from '../layout/keywords';
import { MOCK_TEST_COMMAND, printableText, QR_PRINT_PREFIX } from '../layout/tokens';
import type { ReceiptLayout } from '../types';
import { buildClientCardReceiptConf } from './clientCard';
import { getCompanyInfoConf, getPOSInfoConf } from './companyInfo';
import type { PrintedInvoice } from './invoiceInfo';
import { getInvoiceInfoConf } from './invoiceInfo';
import { tokensOf } from './layouts';
import { RECEIPT_TIME, timeKeywords } from './times';
import { calculateVatBlocks } from './vatBlocks';
import { getWebOrderConf } from './webOrder';

/**
 * All of it may be left out: the built-in invoice layout, the till's selected client and the
 * active waiter then stand in. A client of null falls back to the selected one too.
 */
export interface ReceiptOptions {
  layout?: ReceiptLayout;
  /**
   * Must be true for a payment code or the block of a guest's own bill to appear.
   */
  isTempBill?: boolean;
  /** The guests whose rows these are, when it is a bill for some of them. */
  clientIds?: readonly number[];
  /** The client of a bill that the till doesn't hold any more. */
  client?: SelectedClient | null;
  /** Whose sale it was, when that needn't be who is at the till. */
  waiter?: NamedWaiter;
}

interface NamedWaiter {
  firstName?: string;
  lastName?: string;
}

export const waiterKeywords = (waiter: NamedWaiter | null | undefined): Keywords => ({
  '{firstName}': printableText(waiter?.firstName ?? '-'),
  '{lastName}': printableText(waiter?.lastName ?? ' '),
});

/** Each discount with what it took off the whole bill. */
function discountLines(state: RootState, rows: readonly InvoiceRow[]): Keywords[] {
  const { discounts } = state.discounts;
  // With no discounts loaded there are no lines, even if rows carry some.
  if (discounts.length === 0) return [];
  // Sums by discountId over all rows: 2 on one row and -5 on a returned one make -3, which prints
  // as 3.00 once the sign is turned.
  const wonBy: Record<number, number> = {};
  for (const { discountId, discountWin } of rows.flatMap((row) => row.discounts ?? [])) {
    wonBy[discountId] = (wonBy[discountId] ?? 0) + discountWin;
  }
  // Record keys come back as text, hence Number(id). Whole-number keys come in rising order, so
  // the lines follow the ids and not the rows.
  return Object.entries(wonBy).map(([id, won]) => ({
    '{disName}': printableText(
      discounts.find(({ discountId }) => discountId === Number(id))?.discountName ??
        translate('labels.discounts.discountNotFoundTitle'),
    ),
    '{disSum}': numberToFixed(-won),
  }));
}

/**
 * What onPaper returns is spread last and may replace the description; a way of paying without it
 * adds nothing.
 */
const paymentsWithNames = (state: RootState, { payments }: PrintedInvoice): PrintedPayment[] =>
  payments.map((each) => ({
    ...each,
    description: selectPaymentType(state, each.paymentType)?.description ?? '',
    ...wayOfPaying(state, each.paymentType)?.onPaper?.(state, each),
  }));

const paymentCode =
  (invoice: PrintedInvoice): ThunkAction<Promise<string>> =>
  async (dispatch) => {
    // The first way of paying that offers a code is used, whatever the bill's payments are.
    const way = waysOfPaying().find(({ codeOnBill }) => codeOnBill);
    try {
      const text = way?.codeOnBill && (await dispatch(way.codeOnBill(invoice)));
      return text ? QR_PRINT_PREFIX + text : '';
    } catch (error) {
      // The error ends here, so a receipt still prints when the code can't be had.
      void addPosLog(`Generating VornPay QR received error => ${(error as Error).message}`);
      return '';
    }
  };

/** All that a receipt can say of a bill. It may wait for the back office: for a code to pay with. */
export const prepareReceipt =
  (
    invoice: PrintedInvoice,
    rows: readonly InvoiceRow[],
    { layout = defaultInvoiceReceiptLayout, isTempBill = false, clientIds = [], client, waiter }: ReceiptOptions = {},
  ): ThunkAction<Promise<KeywordMap>> =>
  async (dispatch, getState) => {
    // Taken once, so everything read after the wait for the code comes from the same state as what
    // was read before it.
    const state = getState();
    const tokens = tokensOf(layout);
    const info = getInvoiceInfoConf(state, invoice, rows, clientIds, tokens);
    const clientCard = resolveClientCardForReceipt(
      client ?? state.clientCards.selectedClient,
      invoice,
    ) as PrintedClient | null;
    const isOnItsWay = info.orderType === OrderType.TakeAway || info.orderType === OrderType.Delivery;
    // A bill of zero or below, such as one of returns, gets no code.
    const isToPay = isTempBill && Number(info['{invoiceSum}']) > 0;
    // A trial print mustn't ask anybody for money.
    const wantsCode = isToPay && tokens.includes('{VornPayQR}') && !tokens.includes(MOCK_TEST_COMMAND);
    // Tells a part of a bill from the whole: two rows held and one passed in means a bill for some
    // guests. A bill the state doesn't hold counts 0.
    const countOfRows = state.invoiceRows.list.get(invoice.invoiceNo)?.length ?? 0;
    // Order matters, as later spreads win. The card's keywords must follow clientCard, since they
    // replace it with the copy that has isBonusCard, and timeKeywords has the last word over the
    // rest.
    return {
      ...waiterKeywords(waiter ?? selectActiveWaiter(state)),
      '{now}': dayjs().format(RECEIPT_TIME),
      '{VornPayQR}': wantsCode ? await dispatch(paymentCode(invoice)) : '',
      payments: paymentsWithNames(state, invoice),
      discounts: discountLines(state, rows),
      banksInfo: state.config.banksInfo,
      isTempBill,
      vatBlocks: calculateVatBlocks(rows, state.config.salePricePrecision),
      clientCard,
      printClientBillBlock: isTempBill && clientIds.length > 0 && countOfRows !== rows.length,
      webOrderConf: isOnItsWay ? getWebOrderConf(state, invoice.invoiceNo) : {},
      ...getCompanyInfoConf(state),
      ...getPOSInfoConf(state),
      ...info,
      ...buildClientCardReceiptConf(state, invoice, clientCard, rows, tokens),
      ...timeKeywords(tokens),
    };
  };
