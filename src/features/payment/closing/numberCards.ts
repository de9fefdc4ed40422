import { apiError, messageOf, wasTurnedDown } from '@/core/api/errors';
import { sendData } from '@/core/api/fetchData';
import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { selectInvoice } from '@/features/invoice/selectors';
import type { SoldGiftCard } from '@/features/invoice/types';
import { printVouchers } from '@/features/printing/operations/printVouchers';
import { passOn } from '../operations/goOn';
import type { VoucherToSell } from '../rules/vouchers';
import { closeBill } from './closeBill';
import { printsWithReceipt, unnumberedCards } from './giftCards';

const LONGEST_WAIT = 45_000;

interface Numbered {
  key: string;
  voucherNo?: string | null;
}

export interface CardError {
  errorCode?: string;
  text?: string;
}

/** By the card's key. */
export interface NumberingResult {
  numbers: Readonly<Record<string, string>>;
  errors: Readonly<Record<string, CardError>>;
}

const underWay = perStore(() => new Map<number, Promise<NumberingResult>>());

/** The numbers that are on their way for a bill, should its dialog end before they come. */
export const numberingUnderWay = (invoiceNo: number): Promise<NumberingResult> | undefined => underWay().get(invoiceNo);

const generateVouchers = (vouchers: readonly object[], signal?: AbortSignal): Promise<Numbered[]> =>
  sendData('post', 'Vouchers/Generate', { vouchers }, { signal });

/** A refusal says what is wrong with which card. */
function errorsOf(error: unknown): Record<string, CardError> {
  const list = wasTurnedDown(error) ? apiError(error)?.response?.data.data : undefined;
  if (!Array.isArray(list)) return {};
  return Object.fromEntries(list.map((item: { key: string; error?: CardError }) => [item.key, item.error ?? {}]));
}

/** Once it has its numbers a bill may end; who left it meanwhile gets the cards on a paper of their own. */
const write =
  (invoiceNo: number, cards: readonly VoucherToSell[], numbers: Record<string, string>): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    const sold: SoldGiftCard[] = cards
      .filter(printsWithReceipt)
      .map(({ key, product }) => ({ productName: product.productName, voucherNo: numbers[key] ?? '' }));
    const numberedCards = [...(invoice.own.numberedCards ?? []), ...cards.map(({ key }) => key)];
    dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { numberedCards } });
    dispatch(closeBill(invoiceNo, sold.length > 0 ? { voucherSales: [...(invoice.voucherSales ?? []), ...sold] } : {}));
    if (invoice.own.awaitsPapers) return;
    dispatch(printVouchers(sold, selectInvoice(getState(), invoiceNo)?.closed));
    dispatch(passOn(invoiceNo));
  };

const ask =
  (invoiceNo: number, typed: Readonly<Record<string, string>>): ThunkAction<Promise<NumberingResult>> =>
  async (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    const cards = invoice ? unnumberedCards(getState(), invoice) : [];
    if (cards.length === 0) return { numbers: {}, errors: {} };
    const wanted = cards.map(({ key, row }) => ({
      key,
      productId: row.productId,
      invoice: invoiceNo,
      rowId: row.rowId,
      // Whoever looks the card up later asks for its number without blanks.
      voucherNo: typed[key]?.trim() ?? '',
      voucherValue: row.discountPrice,
    }));
    try {
      const made = await withTimeLimit(LONGEST_WAIT, (signal) => generateVouchers(wanted, signal));
      const numbers = Object.fromEntries(made.map(({ key, voucherNo }) => [key, voucherNo ?? '']));
      dispatch(
        write(
          invoiceNo,
          cards.filter(({ key }) => key in numbers),
          numbers,
        ),
      );
      return { numbers, errors: {} };
    } catch (error) {
      const errors = errorsOf(error);
      if (Object.keys(errors).length === 0) {
        void addPosErrorLog(`InvoiceCloseModal.handleGenerateVouchers: error ${messageOf(error)}`);
      }
      showToaster('labels.voucher.generationErrors.generic', { type: 'error' });
      return { numbers: {}, errors };
    }
  };

/** Has the gift cards of a paid bill numbered. A repeat is known by the cards' keys, so that none gets two numbers. */
export const numberCards =
  (invoiceNo: number, typed: Readonly<Record<string, string>> = {}): ThunkAction<Promise<NumberingResult>> =>
  (dispatch) => {
    const running = numberingUnderWay(invoiceNo);
    if (running) return running;
    const run = dispatch(ask(invoiceNo, typed)).finally(() => underWay().delete(invoiceNo));
    underWay().set(invoiceNo, run);
    return run;
  };
