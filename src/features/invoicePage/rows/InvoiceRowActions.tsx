/*
 * Joins a bill row to what can be done with it: permissions and change handlers are worked out
 * here, and the drawing is left to InvoiceRowLine. A long press starts picking, after which
 * presses add rows to or take them from the ids held in the page store. The dialog that a change
 * may need is drawn beside the line.
 */
import { memo } from 'react';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { useInvoicePageStore } from '../pageContext';
import { InvoiceRowLine } from './InvoiceRowLine';
import type { RowSurroundings } from './rowSurroundings';
import type { RowEntry } from './rules/rowEntries';
import { isSameEntry, rowsOf } from './rules/rowEntries';
import { NO_PERMISSIONS, rowPermissions } from './rules/rowPermissions';
import { useRowChanges } from './useRowChanges';

interface InvoiceRowActionsProps {
  entry: RowEntry;
  shop: RowSurroundings;
  /** Nothing may change the sum now. */
  invoiceLocked: boolean;
  isRefunded: boolean;
  isSelected?: boolean;
  rowBulkActionsActive?: boolean;
  showCompactSubRows?: boolean;
}

/** Picks a row with all that hangs on it, or lets go of them. */
function toggled(entry: RowEntry, picked: readonly number[]): readonly number[] {
  // The id of the entry's own row alone decides the direction. With a family of 5 and 6, picked
  // [9] becomes [5, 6, 9], and the next press gives [9] again.
  const family = withoutTakenOff(rowsOf(entry)).map(({ rowId }) => rowId);
  return picked.includes(entry.row.rowId) ? picked.filter((rowId) => !family.includes(rowId)) : [...family, ...picked];
}

/**
 * Covers the whole props interface: a prop added there but not here would leave the row as it was
 * when that prop alone changes.
 */
const looksTheSame = (a: InvoiceRowActionsProps, b: InvoiceRowActionsProps): boolean =>
  isSameEntry(a.entry, b.entry) &&
  a.shop === b.shop &&
  a.invoiceLocked === b.invoiceLocked &&
  a.isRefunded === b.isRefunded &&
  a.isSelected === b.isSelected &&
  a.rowBulkActionsActive === b.rowBulkActionsActive &&
  a.showCompactSubRows === b.showCompactSubRows;

/** A row of the page's bill, with what the waiter may do to it. */
export const InvoiceRowActions = memo(function InvoiceRowActions({
  entry,
  shop,
  invoiceLocked,
  isRefunded,
  rowBulkActionsActive = false,
  ...look
}: InvoiceRowActionsProps) {
  const page = useInvoicePageStore();
  // Taken without subscribing, so that a change in the page store doesn't by itself redraw the
  // row.
  const { setSelectedRowId, setSelectedRowIds, setBulkActionsActive } = page.getState();
  const { row } = entry;
  const changes = useRowChanges(row, shop, invoiceLocked);
  // A locked bill and picking both take away the permissions and the long press, while a plain
  // press still gets its handler.
  const isResting = invoiceLocked || rowBulkActionsActive;
  const may = isResting ? NO_PERMISSIONS : rowPermissions(row, shop, isRefunded);
  const toggle = () => setSelectedRowIds((picked) => toggled(entry, picked));
  const startPicking = () => {
    setBulkActionsActive(true);
    toggle();
  };
  return (
    <>
      <InvoiceRowLine
        {...look}
        entry={entry}
        shop={shop}
        canIncrease={may.canIncrease}
        canDecrease={may.canDecrease}
        canDeleteRow={may.canDelete}
        onIncreaseQuantity={changes.increase}
        onDecreaseQuantity={changes.decrease}
        handleDeleteRow={changes.remove}
        selectRow={() => setSelectedRowId(row.rowId)}
        onRowLongPress={isResting ? undefined : startPicking}
        rowBulkActionsActive={rowBulkActionsActive}
        toggleRowSelectInBulk={toggle}
      />
      {changes.dialog}
    </>
  );
}, looksTheSame);
