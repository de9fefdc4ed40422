/*
 * Draws a flat sequence of items in a virtual list, where a string is the heading of a table and a
 * number is the invoice number of a bill. The two are told apart by their runtime type alone, in
 * the row, the key and the heading test, so these three must agree if the item type ever changes.
 * Items are drawn in the order given, neither sorted nor grouped here. On a phone the list also
 * reserves room below its last row.
 */
import type { Key } from 'react';
import { VirtualList } from '@/components/lists/VirtualList';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { areServiceCardsEnabled } from '@/features/serviceCards/selectors';
import { selectMayTopUp } from '@/features/topUps/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { OpenInvoice } from '../OpenInvoice';
import { NO_TABLE } from '../rules/grouping';
import type { ListItem } from '../types';

/** A phone's button for a new bill lies over the end of the list. */
const FLOATING_BUTTON = 72;
/** Above it stands one for clients' cards, where the shop has any. */
const SECOND_BUTTON = 52;

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  list: { flex: 1 },
  section: {
    padding: `${sizing.spacing[20]}px ${sizing.spacing[20]}px ${sizing.spacing[10]}px`,
    background: colors.backgroundColors.body,
    textTransform: 'uppercase',
  },
  card: { paddingBottom: sizing.spacing[20] },
  empty: { padding: sizing.spacing[60] },
}));

/**
 * NO_TABLE takes the place of a table's name in the items, so it has to be caught before the name
 * is put into the numbered label.
 */
function TableHeading({ table }: { table: string }) {
  const styles = useStyles();
  const translate = useTranslate();
  return (
    <ThemedText as="h2" fontWeight={700} lineHeight={1.2} style={styles.section}>
      {table === NO_TABLE ? translate('labels.withoutTable') : translate('labels.numbered.table', { number: table })}
    </ThemedText>
  );
}

function Line({ item }: { item: ListItem }) {
  const styles = useStyles();
  if (typeof item === 'string') return <TableHeading table={item} />;
  return (
    <div className={styles.card}>
      <OpenInvoice invoiceNo={item} />
    </div>
  );
}

/**
 * Defined outside the component, so the list receives the same functions at each render.
 */
const drawLine = (item: ListItem) => <Line item={item} />;
const isHeading = (item: ListItem): boolean => typeof item === 'string';
/** A table may be named like a bill's number. */
const keyOf = (item: ListItem): Key => (typeof item === 'string' ? `table ${item}` : item);

/** Bills, or tables with their bills. */
export function InvoiceList({ items, emptyText }: { items: readonly ListItem[]; emptyText: PlainTranslationKey }) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const hasCardActions = useSelector((state) => areServiceCardsEnabled(state) || selectMayTopUp(state));
  // On a phone the room is 72, or 72 + 52 = 124 when either of the two card features is available.
  // Other devices pass 0, whatever this sum says.
  const floating = FLOATING_BUTTON + (hasCardActions ? SECOND_BUTTON : 0);
  return (
    <VirtualList
      items={items}
      itemKey={keyOf}
      renderItem={drawLine}
      isHeading={isHeading}
      estimatedItemSize={64}
      roomBelow={isMobile ? floating : 0}
      style={styles.list}
      empty={<TranslatedText value={emptyText} accent="secondary" textAlign="center" style={styles.empty} />}
    />
  );
}
