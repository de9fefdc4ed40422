import { CREDIT_BILL } from '@/core/constants/codes';
import { PosAction } from '@/core/constants/posActions';
import { addPosLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { addInvoice } from '../../operations/addInvoice';
import { editInvoiceMulti } from '../../operations/editInvoice';
import { submitInvoice } from '../../operations/submitInvoice';
import type { ClosedRow, CreditChoice } from '../rules/creditRows';
import { creditRows } from '../rules/creditRows';

/** Money that was given back to a gift card. */
export interface GiftCardRefund {
  terminalTransactionId: string;
}

/** A card payment that the terminal has made or given back. */
export interface TerminalPayment {
  invoice: Pick<Invoice, 'invoiceNo'>;
  saleAmount: number;
  paymentTypeId: number;
  stan: string;
  card: string;
  cardName: string;
  terminalTransactionId: string;
  paymentDevice: number | null;
}

declare module '@/core/services' {
  interface Services {
    /** Writes a payment of the card terminal onto its bill. */
    confirmTerminalPayment: (payment: TerminalPayment) => Promise<unknown>;
    /** Writes what a gift card got back onto the bill. */
    addGiftoCreditPayment: (invoiceNo: number, refund: GiftCardRefund) => Promise<unknown>;
  }
}

const terminalPayment = (invoiceNo: number, payment: InvoicePayment): TerminalPayment => ({
  invoice: { invoiceNo },
  saleAmount: payment.paymentSum,
  paymentTypeId: payment.paymentType,
  stan: payment.stan ?? '',
  card: payment.card ?? '',
  cardName: payment.cardName ?? '',
  terminalTransactionId: payment.terminalTransactionId ?? '',
  paymentDevice: payment.paymentDevice ?? null,
});

/** The money has gone back already: one that can't be written down must not keep the others from it. */
async function bookRefunds(
  invoiceNo: number,
  cardPayments: readonly InvoicePayment[],
  giftCards: readonly GiftCardRefund[],
): Promise<void> {
  const isUnknown = (): Promise<never> => Promise.reject(new Error('this till has no such payments'));
  for (const refund of giftCards) {
    await (service('addGiftoCreditPayment') ?? isUnknown)(invoiceNo, refund).catch((error) => {
      const what = `Gifto refund ${refund.terminalTransactionId}`;
      void addPosLog(`Failed to add ${what} to credit invoice ${invoiceNo}: ${error}`);
    });
  }
  for (const payment of cardPayments) {
    await (service('confirmTerminalPayment') ?? isUnknown)(terminalPayment(invoiceNo, payment)).catch((error) => {
      const where = `credit invoice ${invoiceNo} type ${payment.paymentType}`;
      void addPosLog(`Failed to create reverse payment for ${where}: ${error}`);
    });
  }
}

/** Makes the bill by which goods of a closed one are given back; gives its number. */
export const createCreditInvoice =
  (
    credited: Invoice,
    closedRows: readonly ClosedRow[],
    choices: readonly CreditChoice[],
    cardPayments: readonly InvoicePayment[] = [],
    giftCards: readonly GiftCardRefund[] = [],
  ): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const { clientCardId, transferClientId, clientName } = credited;
    const vxUserId = selectActiveWaiter(getState())?.vxUserId ?? 0;
    const invoiceNo = await dispatch(addInvoice(credited.tableId, vxUserId, credited.invoiceDineMode));
    const client = { clientCardId, transferClientId, clientName };
    const head = { ...client, invoiceMode: CREDIT_BILL, invToBeCancel: credited.invoiceNo };
    dispatch(editInvoiceMulti(head, invoiceNo));
    const { products } = getState().products;
    const firstRowId = dispatch(takeRowIds(choices.length));
    const rows = creditRows(choices, closedRows, { invoiceNo, vxUserId, firstRowId, products, now: Date.now() });
    dispatch(addRowsBulk(rows, invoiceNo, {}));
    await bookRefunds(invoiceNo, cardPayments, giftCards);
    const actionSum = selectInvoice(getState(), invoiceNo)?.invoiceSum;
    const log = { description: 'Credit side invoice', invoice: invoiceNo, quantity: choices.length, actionSum };
    dispatch(addLog(composeLog(PosAction.creditInvoice, log)));
    dispatch(submitInvoice(invoiceNo, false, false));
    return invoiceNo;
  };
