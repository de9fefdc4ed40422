/*
 * Shows the end of the bill in a strip of fixed height: the newest row with its full actions, and
 * up to two rows before it as plain lines. Rows come from the same hook and the same lock and
 * refund checks as the full list, with guest headers and service charges dropped. Without rows the
 * strip keeps its height and shows a text instead.
 */
import { memo } from 'react';
import { Icon } from '@/components/icons/Icon';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import { selectInvoice } from '@/features/invoice/selectors';
import { selectHasGuestNumbers } from '../guests/selectors';
import { useInvoiceNo } from '../useCurrentInvoice';
import { InvoiceRowActions } from './InvoiceRowActions';
import { nameOf } from './RowTexts';
import type { RowSurroundings } from './rowSurroundings';
import { useRowSurroundings } from './rowSurroundings';
import type { RowEntry } from './rules/rowEntries';
import { isGuestHeader, isSameEntry } from './rules/rowEntries';
import { hasCardRefund, isServiceCharge } from './rules/rowPermissions';
import { useInvoiceRowsWithHeaders } from './useInvoiceRowsWithHeaders';

/**
 * Counts the last row too, so at most two plain lines stand above it.
 */
const MOST = 3;

/**
 * The content is pushed to the bottom and clipped, so what doesn't fit is lost at the top. Two
 * plain lines of 30 leave about 80 of the 140 for the last row; if it grows taller, the oldest
 * line goes out of sight first. Strict containment ignores the content when measuring, which is
 * why the height must be a number.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  /** Always as high: the products below must not move under the finger. */
  strip: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    justifyContent: 'flex-end',
    height: 140,
    overflow: 'clip',
    contain: 'strict',
    borderBottom: `1px solid ${colors.border.light}`,
    background: colors.backgroundColors.lighter,
  },
  line: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[30],
    paddingInline: sizing.spacing[30],
    height: 30,
    color: colors.font.secondary,
  },
  name: { flex: 1, minWidth: 0 },
  mark: { display: 'flex', alignItems: 'center', gap: 2 },
  last: { flexShrink: 0 },
  empty: { display: 'grid', placeItems: 'center', flex: 1 },
}));

interface InvoiceRowElementProps {
  entry: RowEntry;
  shop: RowSurroundings;
  /**
   * Guest numbers are in use, so the line tells whose row it is.
   */
  showsGuest: boolean;
}

/** A row that was added before the last one: only to be recognised. */
const InvoiceRowElement = memo(
  function InvoiceRowElement({ entry: { row }, shop, showsGuest }: InvoiceRowElementProps) {
    const styles = useStyles();
    return (
      <div className={styles.line}>
        <ThemedText accent="inherit">{row.quantity}x</ThemedText>
        <ThemedText accent="inherit" numberOfLines={1} style={styles.name}>
          {nameOf(row, shop)}
        </ThemedText>
        {!!row.mealCourse && (
          <span className={styles.mark}>
            <Icon name="room-service" size={14} />
            <ThemedText size="sm" accent="inherit">
              {shop.courseNames[row.mealCourse] ?? row.mealCourse}
            </ThemedText>
          </span>
        )}
        {showsGuest && (
          <span className={styles.mark}>
            <Icon name="person" size={14} />
            <ThemedText size="sm" accent="inherit">
              {row.clientId}
            </ThemedText>
          </span>
        )}
      </div>
    );
  },
  (a, b) => isSameEntry(a.entry, b.entry) && a.shop === b.shop && a.showsGuest === b.showsGuest,
);

/** On a phone the bill is on another tab: here the waiter sees that the product has landed, and can take it back. */
export function LastAddedRows() {
  const styles = useStyles();
  const invoiceNo = useInvoiceNo();
  // The plain lines compare this by identity: a new object redraws them even if nothing in it
  // differs.
  const shop = useRowSurroundings();
  const showsGuest = useSelector(selectHasGuestNumbers);
  const isLocked = useSelector((state) => isInvoiceLockedForEdit(selectInvoice(state, invoiceNo)));
  const isRefunded = useSelector((state) => hasCardRefund(selectInvoice(state, invoiceNo)));
  const entries = useInvoiceRowsWithHeaders(true);
  // The header test has to come first, since the second test reads entry.row, which the type gives
  // to rows alone. An empty array drops the entry, and the result holds nothing but row entries.
  const rows = entries.flatMap((entry) => (isGuestHeader(entry) || isServiceCharge(entry.row, shop) ? [] : entry));
  // Last in the order of the hook, which is trusted to put the newest row at the end; no time of
  // adding is compared here.
  const last = rows.at(-1);
  if (!last) {
    return (
      <div className={styles.strip}>
        <TranslatedText value="labels.clientHasNoRows" accent="secondary" style={styles.empty} />
      </div>
    );
  }
  // With rows A to E the slice from -3 to -1 gives C and D, and E is drawn below with its actions.
  // With A alone the slice is empty, so the last row is never shown twice. The key on the last row
  // makes a newly added product start with a fresh component, not with the state of the row it
  // replaces.
  return (
    <div className={styles.strip}>
      {rows.slice(-MOST, -1).map((entry) => (
        <InvoiceRowElement key={entry.row.rowId} entry={entry} shop={shop} showsGuest={showsGuest} />
      ))}
      <div key={last.row.rowId} className={styles.last}>
        <InvoiceRowActions
          entry={last}
          shop={shop}
          invoiceLocked={isLocked}
          isRefunded={isRefunded}
          showCompactSubRows
        />
      </div>
    </div>
  );
}
