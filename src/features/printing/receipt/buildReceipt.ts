/*
 * Turns a layout into printer output by giving ReceiptBuilder the layout's tokens, the rows, the
 * keyword map and the printer's driver. A bill's rows still have to become records here, and its
 * driver may have to be looked up. A kitchen ticket comes with both ready, and its isDrawn takes
 * the place of the width flag.
 */
import type { RootState } from '@/core/store/state';
import type { InvoiceRow } from '@/features/invoice/types';
import type { TicketRoute } from '../kitchen/routes';
import type { KeywordMap, RowKeywords } from '../layout/keywords';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import type { OutputList } from '../layout/tokens';
import type { PrinterChoice } from '../rules/printerChoice';
import { getPrinterDriver } from '../rules/printerDriver';
import { keepsWidths } from '../rules/widths';
import type { ReceiptLayout } from '../types';
import { tokensOf } from './layouts';
import { rowRecords } from './rowRecords';

/** A bill's receipt as one printer takes it; without one as the usual kind does. */
export function buildReceipt(
  state: RootState,
  layout: ReceiptLayout,
  rows: readonly InvoiceRow[],
  keywords: KeywordMap,
  { printer, driver }: Partial<PrinterChoice>,
): OutputList {
  // Without a printer the widths are not asked about and the flag is false.
  const keepsWidthTokens = !!printer && keepsWidths(state, printer);
  // A driver given with the choice wins over the lookup.
  const commands = driver ?? getPrinterDriver(printer);
  return new ReceiptBuilder(tokensOf(layout), rowRecords(state, rows), keywords, commands, keepsWidthTokens).build();
}

/** A kitchen's ticket, from rows that were made for it. */
export const buildKitchenReceipt = (
  layout: ReceiptLayout,
  rows: readonly RowKeywords[],
  keywords: KeywordMap,
  { driver, isDrawn }: Pick<TicketRoute, 'driver' | 'isDrawn'>,
): OutputList => new ReceiptBuilder(tokensOf(layout), rows, keywords, driver, isDrawn).build();
