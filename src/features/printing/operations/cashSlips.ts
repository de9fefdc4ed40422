/*
 * Prints the small papers about cash, card money and queue numbers. Each operation makes its
 * keywords from the state and its arguments and joins them with a layout from the slips. The cash
 * and card papers leave building and queueing to printSlip, while the queue number does both
 * itself. Labels are joined to the values here, because those layouts give a line to a single
 * token.
 */
import dayjs from 'dayjs';
import { DATE_TIME_FORMAT } from '@/core/constants/formats';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { numberToFixed } from '@/core/utils/numbers';
import { selectCurrencyCode } from '@/features/config/selectors';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import { PLAIN } from '../layout/defaults/lines';
import { cardLoadingReceiptLayout, cashInOutReceiptLayout, queueNumberReceiptLayout } from '../layout/defaults/slips';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import { printableText } from '../layout/tokens';
import { getCompanyInfoConf } from '../receipt/companyInfo';
import { RECEIPT_TIME, SHORT_TIME } from '../receipt/times';
import { getNumberOfCashActionReceiptsToPrint } from '../rules/copies';
import type { Person } from './slip';
import { nameOf, printed, printSlip, slipPrinter, tillName } from './slip';

/** Cash that was put into the drawer or taken out; the amount is rounded by whoever moved it. */
export const printCashInOutReceipt =
  (isCashIn: boolean, amount: number | string, waiter: Person | null, comment: string): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const title = printed(isCashIn ? 'labels.shifts.cashIn' : 'labels.shifts.cashOut');
    // The amount goes on paper as it was handed over, without the two-decimal formatting of the
    // card receipt. Trimming takes off the blank that an empty currency code would leave. The
    // comment is typed by hand, so it must pass through printableText.
    const keywords = {
      '{ActionName}': title,
      '{POS}': `${printed('labels.posActions.pos')}: ${tillName(state)}`,
      '{time}': `${printed('labels.receipts.time')} ${dayjs().format(RECEIPT_TIME)}`,
      '{server}': `${printed('labels.posActions.waiter')}: ${nameOf(waiter)}`,
      '{amount}': `${printed('labels.receipts.sum')}: ${amount} ${selectCurrencyCode(state)}`.trim(),
      '{comment}': printableText(comment),
    };
    const copies = getNumberOfCashActionReceiptsToPrint(state);
    // The title serves twice, as the heading on the paper and as the name of the job.
    dispatch(printSlip({ layout: cashInOutReceiptLayout, keywords, name: title, copies }));
  };

/**
 * What the caller knows of the loading. Only the amount, the client and the waiter must be given,
 * and the waiter may be null.
 */
export interface CardLoading {
  amount: number;
  paymentTypeId?: number;
  /** Instead of the payment type's own name. */
  paymentName?: string;
  client: Person;
  cardNo?: string | null;
  waiter: Person | null;
}

/** Money that a client put on their card. */
export const printCardLoadingReceipt =
  ({ amount, paymentTypeId, paymentName, client, cardNo, waiter }: CardLoading): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    // Asked before anything is composed, so that a missing printer leaves an entry in the error
    // log.
    if (!slipPrinter(state)) {
      void addPosErrorLog('printCardLoadingReceipt => Printer not found');
      return;
    }
    const type = selectPaymentType(state, paymentTypeId)?.description;
    const title = printed('labels.clients.cardLoading');
    const payment = printed('labels.clients.cardLoadingPaymentLabel');
    // The company's values come first, so a keyword set below wins over one of the same name.
    // Without a card number the whole text is empty, or its label would stand there alone. The
    // payment takes the given name, then the type's description, then the label itself; an empty
    // name counts as missing.
    const keywords = {
      ...getCompanyInfoConf(state),
      '{ActionName}': title,
      '{POS}': `${printed('labels.posActions.pos')}: ${tillName(state)}`,
      '{time}': `${printed('labels.receipts.time')} ${dayjs().format(DATE_TIME_FORMAT)}`,
      '{server}': `${printed('labels.posActions.waiter')}: ${nameOf(waiter)}`,
      '{client}': `${printed('labels.invoice.clientName')}: ${nameOf(client)}`,
      '{cardNo}': cardNo ? `${printed('labels.clients.card')}: ${printableText(cardNo)}` : '',
      '{paymentName}': `${payment}: ${paymentName || type || payment}`,
      '{amount}': `${printed('labels.receipts.sum')}: ${numberToFixed(amount)} ${selectCurrencyCode(state)}`,
    };
    dispatch(printSlip({ layout: cardLoadingReceiptLayout, keywords, name: title }));
  };

/** The number by which the guest hears that the order is ready. */
export const printQueueNumberReceipt =
  (queueNumber: string, invoiceNumber: number): ThunkAction =>
  (dispatch, getState) => {
    // Unlike the card receipt, this one ends without a log entry when there is no printer.
    const choice = slipPrinter(getState());
    if (!choice) return;
    const keywords = {
      '{queueNumber}': queueNumber,
      '{now}': dayjs().format(SHORT_TIME),
      '{invoiceNumber}': invoiceNumber,
    };
    // The layout sets no font or side at its start, so PLAIN has to come first, or the paper would
    // go on in those of the one before. The list of rows is empty because the layout has no block
    // for products.
    const receipt = new ReceiptBuilder([...PLAIN, ...queueNumberReceiptLayout], [], keywords, choice.driver).build();
    // This name goes with the job to the queue; it isn't on the paper.
    const name = translate('labels.receipts.queueNumberOf', { number: queueNumber });
    dispatch(addToPrinterQueue(receipt, choice.printer, { name }));
  };
