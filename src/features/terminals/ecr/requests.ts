/*
 * Builds the field objects that the link turns into XML documents for the terminal; nothing here
 * sends or stores anything. The outer key names the request and the inner ones are its fields.
 * State decides chiefly who prints: either the terminal does, or it prints nothing and its
 * receipts come back in the answer for the till. Sums go out in cents, and optional fields are
 * left out rather than sent empty.
 */
import { appVersion } from '@/core/constants/environment';
import { isWeb, platformName } from '@/core/platform/platform';
import type { RootState } from '@/core/store/state';
import { toCents } from '@/core/utils/numbers';
import { selectCurrencyCode } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { ingenicoPrintAllowed, terminalPrintAvailable } from '@/features/printing/rules/printerChoice';
import type { SaleOrder } from '../cardTerminal';
import { mayTip } from '../cardTerminal';
import type { Fields } from './document';

/** Whether the terminal prints the guest's copy: always, when it has asked, or never. */
function clientReceiptMode(state: RootState): 0 | 1 | 2 {
  // Anything but 0 and 2, a missing setting too, counts as 1.
  const mode = setting(state, 'EMV_PRINTCLIENTRECEIPT');
  return mode === 0 || mode === 2 ? mode : 1;
}

/** The terminal prints nothing and gives its receipts, 40 characters wide. */
const returned = { PrintReceipt: 2, ReturnReceipts: 40 };

/**
 * A sum of 12.50 goes out as 1250. Where the terminal may print, mode 2 becomes PrintReceipt 0 and
 * the modes 0 and 1 become 1, so the numbers of the setting are not those of the field. The
 * invoice number serves as TransactionID, by which lastTransactionRequest can ask for the same
 * payment later.
 */
export function transactionRequest(state: RootState, order: SaleOrder): Fields {
  const printsItself = { PrintReceipt: clientReceiptMode(state) === 2 ? 0 : 1 };
  return {
    TransactionRequest: {
      Amount: toCents(order.sum),
      CurrencyName: selectCurrencyCode(state),
      Language: 'et',
      Timeout: 90,
      TransactionID: order.invoiceNo,
      DiscountEnabled: 0,
      ...(ingenicoPrintAllowed(state) ? printsItself : { ReturnReceipts: 40, PrintReceipt: 2 }),
      ...(mayTip(state, order) ? { TipAuthorization: 1 } : {}),
    },
  };
}

/** Before a payment the terminal also hears the sum. */
export const readCardRequest = (state: RootState, sum?: number): Fields => ({
  ReadCardRequest: {
    ...(sum === undefined ? {} : { Amount: toCents(sum), CurrencyName: selectCurrencyCode(state) }),
    Language: 'et',
  },
});

/**
 * Answers a FallbackTransactionRequest in the middle of a sale; what the terminal replies to it is
 * then read as the answer to the sale.
 */
export const fallbackResponse: Fields = { FallbackTransactionResponse: { ReturnCode: 0 } };

interface LastTransaction {
  invoiceNo?: number;
  stan?: string;
  /** Its receipts are wanted again. */
  prints: boolean;
}

/**
 * A positive invoice number wins over the stan, and with neither the request names no transaction.
 * If no receipts are wanted, PrintReceipt is 2 whatever the settings say. For a copy mode 2 is
 * sent as 1, since 2 in this field would keep the terminal from printing.
 */
export function lastTransactionRequest(state: RootState, { invoiceNo = 0, stan, prints }: LastTransaction): Fields {
  const mode = clientReceiptMode(state);
  const printing = ingenicoPrintAllowed(state) ? { PrintReceipt: mode === 2 ? 1 : mode } : returned;
  return {
    GetLastTransactionDataRequest: {
      ...(invoiceNo > 0 ? { TransactionID: invoiceNo } : stan ? { TransactionSTAN: stan } : {}),
      ...(prints ? { Copy: 1, ...printing } : { PrintReceipt: 2 }),
    },
  };
}

/**
 * Also decides how long the connection lives: after a request that ends in a paper it stays open
 * when this holds and there is a receipt.
 */
export const printsOnTerminal = (state: RootState): boolean =>
  terminalPrintAvailable(state) && ingenicoPrintAllowed(state);

/** Where the papers of all but sales come out. */
const printing = (state: RootState): Fields =>
  printsOnTerminal(state) ? { PrintReceipt: clientReceiptMode(state) } : returned;

/**
 * A sum of zero or less leaves ReverseAmount out, so the terminal gets only the stan to go by.
 */
export const reverseRequest = (state: RootState, stan: string, sum: number): Fields => ({
  ReverseTransactionRequest: {
    TransactionSTAN: stan,
    CurrencyName: selectCurrencyCode(state) || 'EUR',
    ...(sum > 0 ? { ReverseAmount: toCents(sum) } : {}),
    ...printing(state),
  },
});

export const sendToBankRequest = (state: RootState): Fields => ({ TransactionSendRequest: printing(state) });

export const sendStatusRequest = (state: RootState): Fields => ({
  TransactionSendStatusRequest: { PrintReceipt: printsOnTerminal(state) ? clientReceiptMode(state) : 2 },
});

export const cancelRequest: Fields = { CancelAllOperationsRequest: ' ' };
/**
 * Whatever answer can be read counts as a connection; its return code isn't looked at.
 */
export const pingRequest: Fields = { PingRequest: ' ' };
export const getParametersRequest: Fields = { GetParametersRequest: '' };
/**
 * This and emptyCardNumbers go out one after the other once the terminal has accepted its
 * parameters, each on a new connection.
 */
export const emptyDiscounts: Fields = { SetDiscountFileRequest: { DiscountList: '' } };
export const emptyCardNumbers: Fields = { SetECRPANRequest: { ECRPANList: '' } };

const ecrName = (): string =>
  isWeb ? `VX5 POS Windows ${appVersion}` : `Vornex 5 ${platformName === 'ios' ? 'iOS' : 'Android'} Ver ${appVersion}`;

export function setParametersRequest(state: RootState): Fields {
  const onTerminal: Fields = { XMLAnswerBeforeCard: 0, CardBeforeReceipt: 1, XMLAnswerBeforeReceipt: 0 };
  // Counts only where the terminal may not print; otherwise onTerminal fixes all three fields.
  // With the setting off, the two fields are not sent at all.
  const beforeCard: Fields = setting(state, 'EMV_XMLBEFORECARD')
    ? { XMLAnswerBeforeCard: 1, CardBeforeReceipt: 0 }
    : {};
  return {
    SetParametersRequest: {
      XMLECRName: ecrName(),
      Logging: 'TCP ACT',
      ...(ingenicoPrintAllowed(state) ? onTerminal : { ...beforeCard, XMLAnswerBeforeReceipt: 1 }),
    },
  };
}

/** The lines of a paper, each short enough for the terminal. */
export function printLineRequest(chunks: readonly string[]): Fields {
  const lines = chunks.map((chunk, at) => {
    // Three chunks become Line, Line1 and Line2 with AddLines 2, which counts the lines after the
    // first. Cutting took the line feeds away, and the last of several chunks gets one back; a
    // single chunk goes as it is.
    const isLastOfMany = at > 0 && at === chunks.length - 1;
    return [at === 0 ? 'Line' : `Line${at}`, isLastOfMany ? `${chunk}\n` : chunk] as const;
  });
  const count: Fields = chunks.length > 0 ? { AddLines: chunks.length - 1 } : {};
  return { PrintLineRequest: { ...Object.fromEntries(lines), ...count } };
}
