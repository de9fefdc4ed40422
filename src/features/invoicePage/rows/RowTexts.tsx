/*
 * Holds the pieces of text that make up a bill row: quantity, names, sums, course, wishes and side
 * dishes. RowTexts puts them together, while Quantity and nameOf are also exported for the lines
 * that use them on their own. Sums are worked out from the row at each drawing, with the precision
 * of the surroundings, and no state is kept. Side dishes are drawn by a component that calls
 * itself, as deep as the entry goes.
 */
import { Icon } from '@/components/icons/Icon';
import { Badge } from '@/components/small/Badge';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { moneyText } from '@/core/utils/money';
import { wishesOf, wishText } from '@/features/billing/ordering/rules/wishes';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import type { RowSurroundings } from './rowSurroundings';
import type { RowEntry } from './rules/rowEntries';

/**
 * In the top grid the names give way first, down to 70 pixels, while the column of sums is as wide
 * as its text, which doesn't wrap. The minWidth of 0 on the flex items lets them become narrower
 * than their text, so that long names are cut or wrapped instead of widening the row.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  quantity: {
    position: 'relative',
    flexShrink: 0,
    minWidth: '3.2em',
    borderRadius: sizing.borderRadius.sm,
    padding: '4px 6px',
    background: colors.backgroundColors.secondaryOnLighter,
  },
  small: { fontSize: '0.75em' },
  /** On the corner, so that sending an order moves no row. */
  ordered: {
    position: 'absolute',
    top: -6,
    right: -6,
    display: 'flex',
    borderRadius: '50%',
    padding: 2,
    background: colors.backgroundColors.success,
    color: colors.font.onSuccessBackground,
  },
  content: { display: 'flex', flexDirection: 'column', flex: 1, gap: 2, minWidth: 0 },
  /** Sums stand one below the other at the end of their rows, however long the names are. */
  top: { display: 'grid', gridTemplateColumns: 'minmax(70px, 1fr) auto', columnGap: sizing.spacing[30] },
  names: { display: 'flex', flexDirection: 'column', gap: 2, minWidth: 0 },
  /** What it costs, below what it would have cost: the name needs the room beside them. */
  sums: { display: 'flex', flexDirection: 'column', alignItems: 'flex-end', whiteSpace: 'nowrap' },
  struck: { textDecoration: 'line-through' },
  details: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[20] },
  course: { display: 'flex', alignItems: 'center', gap: 4, color: colors.font.secondary },
  side: { display: 'flex', alignItems: 'baseline', gap: sizing.spacing[20] },
  sideName: { flex: 1, minWidth: 0 },
}));

/**
 * Takes the precision from the surroundings, so that the sums of rows and side dishes are written
 * with the same precision.
 */
const moneyOf = (sum: number, { precision }: RowSurroundings): string => moneyText(sum, precision);

/** As the screens call the product. */
export const nameOf = ({ productId }: InvoiceRow, { products }: RowSurroundings): string =>
  products[productId]?.productName ?? translate('labels.unknownProductNameLabel');

/**
 * Knows nothing of the row itself, so the caller decides what counts as ordered.
 */
interface QuantityProps {
  quantity: number;
  /** The kitchen or the bar has the order. */
  isOrdered?: boolean;
  testID?: string;
}

export function Quantity({ quantity, isOrdered = false, testID }: QuantityProps) {
  const styles = useStyles();
  return (
    <ThemedText fontWeight={600} textAlign="center" style={styles.quantity} testID={testID}>
      {quantity}
      <span className={styles.small}>x</span>
      {isOrdered && (
        <span className={styles.ordered}>
          <Icon name="check" size={12} />
        </span>
      )}
    </ThemedText>
  );
}

/**
 * What the parts below share: the entry with its sub rows, and the surroundings that give names
 * and precision.
 */
interface Shown {
  entry: RowEntry;
  shop: RowSurroundings;
}

function Names({ entry: { row }, shop }: Shown) {
  // A row can carry a name of its own. If the shop calls the product Soup and the row says Tomato
  // soup, both are shown, the row's in italics; an equal or empty one is left out.
  const name = nameOf(row, shop);
  return (
    <span>
      <ThemedText size="lg" fontWeight={600} lineHeight={1.25} numberOfLines={2}>
        {name}
      </ThemedText>
      {row.productName && row.productName !== name && <ThemedText fontStyle="italic">{row.productName}</ThemedText>}
    </span>
  );
}

function Sums({ entry: { row }, shop }: Shown) {
  const styles = useStyles();
  // The planned sum is shown in either case, and the final sum joins it when there is a discount.
  // With a planned 12, a discount of 2 and a final 10, the 12 is struck through and the 10 stands
  // in bold below.
  const { plannedSum, discountAmount, finalSum } = getRowSums(row, shop.precision);
  // Any amount other than 0 counts, a negative one too. RowTexts makes the same test to place the
  // details, so the two have to change together.
  const isDiscounted = discountAmount !== 0;
  return (
    <span className={styles.sums}>
      <ThemedText
        size="lg"
        accent={isDiscounted ? 'secondary' : 'primary'}
        style={cx(isDiscounted && styles.struck)}
        testID="rowSum"
      >
        {moneyOf(plannedSum, shop)}
      </ThemedText>
      {isDiscounted && (
        <ThemedText size="lg" fontWeight={600} testID="rowDiscountSum">
          {moneyOf(finalSum, shop)}
        </ThemedText>
      )}
    </span>
  );
}

/** The course, and what the kitchen is asked for. */
function Details({ entry: { row }, shop }: Shown) {
  const styles = useStyles();
  const { sizing } = useAppTheme();
  // The wishes become one text, and so one badge. An empty text means there is no badge.
  const wish = wishText(wishesOf(row));
  // Returning null matters for the layout: an empty span would still be a flex item and add the
  // column's gap to the row. A course of 0 counts as no course, and one without a name in the
  // surroundings is shown by its number.
  if (!row.mealCourse && !wish) return null;
  return (
    <span className={styles.details}>
      {!!row.mealCourse && (
        <span className={styles.course}>
          <Icon name="room-service" size={sizing.iconSize.xs} />
          <ThemedText size="sm" accent="inherit">
            {shop.courseNames[row.mealCourse] ?? row.mealCourse}
          </ThemedText>
        </span>
      )}
      {wish && <Badge label={wish} type="warning" icon="comment" testID="specialWishChip" />}
    </span>
  );
}

/**
 * A side dish and, below it, its own side dishes. Here just the final sum is shown, so a discount
 * on a side dish is already in the figure and nothing is struck through.
 */
function SubRow({ entry, shop, depth }: Shown & { depth: number }) {
  const styles = useStyles();
  const { row, subRows } = entry;
  const { productId, quantity } = row;
  // A fragment, so that side dishes of any depth are items of the same column. The indent
  // therefore comes from the depth and not from nesting: 0, 20 and 40 pixels for depths 0, 1 and
  // 2.
  return (
    <>
      <span
        className={styles.side}
        style={{ marginInlineStart: depth * 20 }}
        data-testid={`subRowContainer-${productId}`}
      >
        <ThemedText accent="secondary">{quantity}x</ThemedText>
        <ThemedText style={styles.sideName} testID={`subRowProductName-${productId}`}>
          {nameOf(row, shop)}
        </ThemedText>
        <ThemedText accent="secondary" testID={`subRowPrice-${productId}`}>
          {moneyOf(getRowSums(row, shop.precision).finalSum, shop)}
        </ThemedText>
      </span>
      {subRows.map((sub) => (
        <SubRow key={sub.row.rowId} entry={sub} shop={shop} depth={depth + 1} />
      ))}
    </>
  );
}

/**
 * In compact form the direct sub rows are named in one line, such as Fries, Salad, without
 * quantities, sums or what hangs on them in turn. Otherwise each gets a line of its own, and the
 * recursion starts at depth 0.
 */
export function RowTexts({ entry, shop, showCompactSubRows }: Shown & { showCompactSubRows?: boolean }) {
  const styles = useStyles();
  const { row, subRows } = entry;
  // The two sums of a discounted row leave room beside them for a second line.
  const isDiscounted = getRowSums(row, shop.precision).discountAmount !== 0;
  // Details has two places and appears in one of them: beside the sums when there is a discount,
  // below and across the full width when there is none.
  return (
    <span className={styles.content}>
      <span className={styles.top}>
        <span className={styles.names}>
          <Names entry={entry} shop={shop} />
          {isDiscounted && <Details entry={entry} shop={shop} />}
        </span>
        <Sums entry={entry} shop={shop} />
      </span>
      {!isDiscounted && <Details entry={entry} shop={shop} />}
      {showCompactSubRows && subRows.length > 0 && (
        <ThemedText size="sm" accent="secondary" numberOfLines={1} testID="compactSubRowsLabel">
          {subRows.map((sub) => nameOf(sub.row, shop)).join(', ')}
        </ThemedText>
      )}
      {!showCompactSubRows && subRows.map((sub) => <SubRow key={sub.row.rowId} entry={sub} shop={shop} depth={0} />)}
    </span>
  );
}
