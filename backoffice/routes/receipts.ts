import type { Routes } from '../call';
import { changed } from '../changes';

/** What a printed document consists of: its tokens by their position. */
export interface ReceiptLayout {
  receiptType: number;
  receiptRows: Record<string, string>;
}

declare module '../tables' {
  interface TableRows {
    receiptLayouts: ReceiptLayout;
  }
}

export const receiptRoutes: Routes = { 'GET Receipt/Layouts': changed('receiptLayouts') };
