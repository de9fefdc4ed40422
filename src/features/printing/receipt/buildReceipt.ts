import type { RootState } from '@/core/store/state';
import type { InvoiceRow } from '@/features/invoice/types';
import type { KeywordMap, RowKeywords } from '../layout/keywords';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import type { DriverTable, OutputList } from '../layout/tokens';
import type { ReceiptLayout } from '../types';
import { tokensOf } from './layouts';
import { rowRecords } from './rowRecords';

/** A bill's receipt for one kind of printer. */
export const buildReceipt = (
  state: RootState,
  layout: ReceiptLayout,
  rows: readonly InvoiceRow[],
  keywords: KeywordMap,
  driver: DriverTable,
  keepWidthTokens = false,
): OutputList =>
  new ReceiptBuilder(tokensOf(layout), rowRecords(state, rows), keywords, driver, keepWidthTokens).build();

/** A kitchen's ticket, from rows that were made for it. */
export const buildKitchenReceipt = (
  layout: ReceiptLayout,
  rows: readonly RowKeywords[],
  keywords: KeywordMap,
  driver: DriverTable,
): OutputList => new ReceiptBuilder(tokensOf(layout), rows, keywords, driver).build();
