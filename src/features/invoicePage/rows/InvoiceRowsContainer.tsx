/*
 * Shows the bill as one scrolling list in which guest headers and rows alternate, with a guest
 * chooser above and the pay button below where there is a place for them. The page store holds the
 * chosen guest, the picked rows and whether picking is on, and the list hands these down to
 * headers and rows. A header can open a dialog that moves the rows of its guest to another number;
 * the edit goes through the store, and the list follows from there. Lock and refund are read once
 * for the list and passed to its rows.
 */
import { useEffect, useRef, useState } from 'react';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosLog } from '@/core/log/appLogger';
import { FollowingPaint } from '@/core/store/FollowingPaint';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { editRows } from '@/features/invoice/actions';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { ChangeRowClientModal } from '../guests/ChangeRowClientModal';
import { ClientCodeDropdown } from '../guests/ClientCodeDropdown';
import { CustomerHeader } from '../guests/CustomerHeader';
import { mayChangeGuests } from '../guests/mayChangeGuests';
import { selectHasGuestNumbers } from '../guests/selectors';
import { CloseOrPayButton } from '../leaving/CloseOrPayButton';
import { useInvoicePageContext } from '../pageContext';
import { useInvoiceNo } from '../useCurrentInvoice';
import { InvoiceRowActions } from './InvoiceRowActions';
import { useRowSurroundings } from './rowSurroundings';
import { guestOf, isGuestHeader } from './rules/rowEntries';
import { hasCardRefund } from './rules/rowPermissions';
import { useEntriesInTurn } from './useEntriesInTurn';
import { useInvoiceRowsWithHeaders } from './useInvoiceRowsWithHeaders';
import { useListScroll } from './useListScroll';
import { useRowsInSight } from './useRowsInSight';

/**
 * With strict containment the list is measured as if it were empty, so its height has to come from
 * the flex column: flex 1 and a minHeight of 0, in the panel and in the list. Without them it
 * would collapse, or grow instead of scrolling.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  panel: {
    display: 'flex',
    flexDirection: 'column',
    flex: 1,
    minWidth: 0,
    minHeight: 0,
    background: colors.backgroundColors.lighter,
  },
  guests: { flexShrink: 0, padding: sizing.spacing[20], background: colors.backgroundColors.body },
  list: {
    position: 'relative',
    flex: 1,
    minHeight: 0,
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    contain: 'strict',
    /** Opaque: the browser then scrolls it without painting it again. */
    background: colors.backgroundColors.lighter,
  },
  header: { position: 'sticky', top: 0, zIndex: 1 },
  /** A row that is scrolled to doesn't hide behind its guest. */
  row: { scrollMarginTop: 48 },
  pay: { flexShrink: 0, padding: sizing.spacing[30], borderTop: `1px solid ${colors.border.light}` },
}));

/** All that one guest has ordered goes to another. */
const renumberGuest =
  (invoiceNo: number, from: number, to: number): ThunkAction =>
  (dispatch, getState) => {
    // Read when the thunk runs, so rows added while the dialog stood open go along.
    const rows = selectInvoiceRows(getState(), invoiceNo).filter((row) => guestOf(row) === from);
    // The order matters: with no rows to move, the permission is not even asked for.
    if (rows.length === 0 || !dispatch(mayChangeGuests(invoiceNo))) return;
    const rowIds = rows.map(({ rowId }) => rowId);
    // If rows 11 and 13 belong to guest 2 and row 12 to guest 3, going from 2 to 4 edits 11 and 13
    // in one action.
    void addPosLog(`Change ClientId to ${to} from ${from} for rows: ${rowIds.join(', ')}`);
    dispatch(editRows({ clientId: to }, rowIds, invoiceNo, false));
  };

/**
 * The guest is the number being changed; the new number comes from the modal through confirm.
 */
function GuestDialog({ guest, close }: { guest: number; close: () => void }) {
  const dispatch = useDispatch();
  const { invoiceNo, setSelectedClient } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    setSelectedClient: page.setSelectedClient,
  }));
  // Closes first, whatever was answered. A 0 then ends it, with no row edited and the selection
  // left alone.
  const confirm = (wanted: number): void => {
    close();
    if (!wanted) return;
    dispatch(renumberGuest(invoiceNo, guest, wanted));
    // The selection goes along with the rows. For a guest who has ordered nothing, this is all
    // that changes.
    setSelectedClient(wanted);
  };
  return <ChangeRowClientModal clientId={guest} onClose={close} onConfirm={confirm} />;
}

function RowList() {
  const styles = useStyles();
  const invoiceNo = useInvoiceNo();
  const { selectedClient, setSelectedClient, selectedRowIds, isPicking } = useInvoicePageContext((page) => ({
    selectedClient: page.selectedClient,
    setSelectedClient: page.setSelectedClient,
    selectedRowIds: page.selectedRowIds,
    isPicking: page.isBulkActionsActive,
  }));
  // The guest whose header asked for the dialog, null while it is shut. The test below is against
  // null, so the number itself may be any, 0 included.
  const [renumbered, renumber] = useState<number | null>(null);
  const shop = useRowSurroundings();
  const isLocked = useSelector((state) => isInvoiceLockedForEdit(selectInvoice(state, invoiceNo)));
  const isRefunded = useSelector((state) => hasCardRefund(selectInvoice(state, invoiceNo)));
  // Keys, scrolling and the watch on rows in sight all work with this list, the one that is drawn,
  // and not with what the inner hook returns.
  const entries = useEntriesInTurn(useInvoiceRowsWithHeaders(false, selectedClient));
  const list = useListScroll(entries, selectedClient);
  useRowsInSight(list, entries.length);
  // Guest headers don't count: a bill can show a guest and still be empty.
  const hasRows = entries.some((entry) => !isGuestHeader(entry));
  // Starts with the present value, so that opening an already empty bill doesn't touch the chosen
  // guest.
  const hadRows = useRef(hasRows);
  // Acts only on the step from rows to none. From true to false guest 1 is chosen; a further run
  // with false does nothing, so the waiter can then choose another guest. The ref has to be
  // written after the test, or the test would compare the value with itself and never hold.
  useEffect(() => {
    // The table begins anew.
    if (hadRows.current && !hasRows) setSelectedClient(1);
    hadRows.current = hasRows;
  }, [hasRows, setSelectedClient]);
  return (
    <div ref={list} className={styles.list} data-testid="invoiceRowsContainer">
      {entries.map((entry) =>
        isGuestHeader(entry) ? (
          <div key={`client-${entry.clientId}`} className={isPicking ? undefined : styles.header}>
            <CustomerHeader
              clientId={entry.clientId}
              sum={entry.sum}
              hasRows={entry.hasRows}
              isSelected={entry.clientId === selectedClient}
              isClientEditDisabled={isPicking}
              selectClient={setSelectedClient}
              handleOpenClientEditModal={renumber}
            />
          </div>
        ) : (
          <div key={`row-${entry.row.rowId}`} className={styles.row}>
            <InvoiceRowActions
              entry={entry}
              shop={shop}
              invoiceLocked={isLocked}
              isRefunded={isRefunded}
              rowBulkActionsActive={isPicking}
              isSelected={selectedRowIds.includes(entry.row.rowId)}
            />
          </div>
        ),
      )}
      {renumbered !== null && <GuestDialog guest={renumbered} close={() => renumber(null)} />}
    </div>
  );
}

/** What is on the bill, guest by guest; on a large screen with the way to pay it below. */
export function InvoiceRowsContainer({ isCompactMode = false }: { isCompactMode?: boolean }) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Picking takes away the pay button and the way to add a guest, and in the list the headers stop
  // being sticky.
  const isPicking = useInvoicePageContext((page) => page.isBulkActionsActive);
  const hasGuestNumbers = useSelector(selectHasGuestNumbers);
  return (
    <section className={styles.panel}>
      {hasGuestNumbers && !isCompactMode && (
        <ClientCodeDropdown hideAddNewClientButton={isPicking} style={styles.guests} />
      )}
      <RowList />
      {!isMobile && !isPicking && (
        <div className={styles.pay}>
          <FollowingPaint>
            <CloseOrPayButton size="large" />
          </FollowingPaint>
        </div>
      )}
    </section>
  );
}
