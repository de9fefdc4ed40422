/*
 * Lists the products of a sale order under a fixed heading, each with its quantity, price and sum.
 * The sums are taken from the rows as they are and not worked out again from quantity and price.
 */
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { moneyText } from '@/core/utils/money';
import { numberToFixed } from '@/core/utils/numbers';
import type { SaleOrderRow } from '../types';

const useStyles = makeThemedStyles(({ colors, sizing }) => {
  // Shared by the heading and the rows, so that both keep the same spacing and push their two
  // parts to opposite edges.
  const line = {
    display: 'flex',
    justifyContent: 'space-between',
    gap: sizing.spacing[30],
    borderBottom: `1px solid ${colors.border.light}`,
    padding: `${sizing.spacing[20]}px 0`,
  };
  // The heading sticks while the rows scroll beneath it, so it needs a background of its own;
  // otherwise they would show through.
  return {
    head: { ...line, position: 'sticky', top: -6, background: colors.backgroundColors.lighter },
    row: { ...line, alignItems: 'center' },
    none: { padding: sizing.spacing[40], fontStyle: 'italic' },
  };
});

/**
 * The planned price appears, struck through, only if it differs from the sale price. For 2 kg
 * planned at 5 and sold at 4 it reads "2 kg x", a struck 5, then 4; with both at 5 there is a
 * single price.
 */
function Price({ row: { quantity, mainUnit, plannedPrice, salePrice } }: { row: SaleOrderRow }) {
  return (
    <ThemedText size="sm" accent="secondary">
      {`${quantity} ${mainUnit ?? ''} x `}
      {salePrice !== plannedPrice && (
        <>
          <s>{numberToFixed(plannedPrice)}</s>{' '}
        </>
      )}
      {moneyText(salePrice)}
    </ThemedText>
  );
}

export function SaleOrderRows({ rows }: { rows: readonly SaleOrderRow[] }) {
  const styles = useStyles();
  if (rows.length === 0) {
    return <TranslatedText value="labels.orders.noRows" accent="secondary" textAlign="center" style={styles.none} />;
  }
  return (
    <div>
      <div className={styles.head}>
        <TranslatedText value="labels.orders.product" fontWeight={600} />
        <TranslatedText value="labels.orders.sum" fontWeight={600} />
      </div>
      {rows.map((row) => (
        <div key={row.rowId} className={styles.row}>
          <span>
            <ThemedText fontWeight={600}>{row.productName}</ThemedText>
            <Price row={row} />
          </span>
          <ThemedText>{moneyText(row.sum)}</ThemedText>
        </div>
      ))}
    </div>
  );
}
