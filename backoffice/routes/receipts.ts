import type { Call, Routes } from '../call';
import { salepointOf } from '../cashpoints';
import { changed } from '../changes';

/** What a printed document consists of: its tokens by their position. */
export interface ReceiptLayout {
  receiptType: number;
  receiptRows: Record<string, string>;
}

interface OfferedLayout extends ReceiptLayout {
  /** The sale points that print it. */
  salepointIds: number[];
}

declare module '../tables' {
  interface TableRows {
    receiptLayouts: OfferedLayout;
  }
}

function ownLayouts(call: Call): ReceiptLayout[] {
  const salepointId = salepointOf(call.tables, call.cashpointId);
  return changed('receiptLayouts')(call)
    .filter(({ salepointIds }) => salepointIds.includes(salepointId))
    .map(({ salepointIds: _, ...layout }) => layout);
}

export const receiptRoutes: Routes = { 'GET Receipt/Layouts': ownLayouts };
