import type { RootState } from '@/core/store/state';
import type { InvoiceRow } from '@/features/invoice/types';
import type { KeywordMap, RowKeywords } from '../layout/keywords';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import { isSpacingCommand } from '../layout/ReceiptLineBuilder';
import type { DriverTable, OutputList } from '../layout/tokens';
import { isBraced } from '../layout/tokens';
import type { PrinterChoice } from '../rules/printerChoice';
import { getPrinterDriver, isPicturePrinter } from '../rules/printerDriver';
import { keepsWidths, takesLists } from '../rules/widths';
import type { ReceiptLayout } from '../types';
import { tokensOf } from './layouts';
import { rowRecords } from './rowRecords';

/** The built-in layouts count 42 characters to a line, and a picture's columns are parts of a hundred. */
const inPercent = (token: string): string =>
  isBraced(token) && isSpacingCommand(token)
    ? token.replace(/\d+/, (columns) => String(Math.floor((Number(columns) * 100) / 42)))
    : token;

/** A bill's receipt as one printer takes it; without one as the usual kind does. */
export function buildReceipt(
  state: RootState,
  layout: ReceiptLayout,
  rows: readonly InvoiceRow[],
  keywords: KeywordMap,
  { printer, driver }: Partial<PrinterChoice>,
): OutputList {
  const tokens = tokensOf(layout);
  const isDrawn = !!printer && isPicturePrinter(printer) && !takesLists(state, printer.destinationCashpoint);
  const fitted = isDrawn && !state.receipts.list.includes(layout) ? tokens.map(inPercent) : tokens;
  const keepsWidthTokens = !!printer && keepsWidths(state, printer);
  const records = rowRecords(state, rows);
  return new ReceiptBuilder(fitted, records, keywords, driver ?? getPrinterDriver(printer), keepsWidthTokens).build();
}

/** A kitchen's ticket, from rows that were made for it. */
export const buildKitchenReceipt = (
  layout: ReceiptLayout,
  rows: readonly RowKeywords[],
  keywords: KeywordMap,
  driver: DriverTable,
): OutputList => new ReceiptBuilder(tokensOf(layout), rows, keywords, driver).build();
