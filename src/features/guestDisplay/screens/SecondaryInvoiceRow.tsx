/*
 * Draws one row of the bill with quantity, name and sum. Product and price precision come from the
 * store, the row and its font from the parent. Main rows and sub-rows have separate layouts built
 * from the same texts.
 */
import { memo } from 'react';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { isMainRow } from '@/features/invoice/rules/rows';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';

const useStyles = makeThemedStyles(({ colors }) => ({
  main: {
    display: 'flex',
    alignItems: 'baseline',
    gap: 8,
    padding: '6px 0',
    borderTop: `1px solid ${colors.border.medium}`,
  },
  sub: { display: 'flex', alignItems: 'baseline', gap: 8, paddingLeft: 70, paddingBottom: 4 },
  quantity: { minWidth: '12%', flexShrink: 0 },
  name: { flex: 1, minWidth: 0 },
  sum: { flexShrink: 0 },
  subSum: { width: '30%', flexShrink: 0 },
}));

interface RowProps {
  row: InvoiceRow;
  fontSize: number;
  isBold: boolean;
}

/**
 * With memo a row is drawn anew only when its props or the values it selects change, not with each
 * drawing of the list.
 */
export const SecondaryInvoiceRow = memo(function SecondaryInvoiceRow({ row, fontSize, isBold }: RowProps) {
  const styles = useStyles();
  // May be undefined, since a product the till doesn't know isn't sent; the row then shows an
  // asterisk as its unit and no name.
  const product = useSelector((state) => state.products.products[row.productId]);
  const precision = useSelector((state) => state.config.salePricePrecision);
  const quantity = `${row.quantity}`;
  // Long quantities give up the space before the unit: "2" has one, "12.345" with its six
  // characters has none.
  const gap = quantity.length < 6 ? ' ' : '';
  const unit = product?.mainUnit || '*';
  const name = product?.productName ?? '';
  const sum = moneyText(getRowSums(row, precision).finalSum, precision);
  // Sub-rows are indented, set in smaller letters and take no notice of isBold.
  if (!isMainRow(row)) {
    return (
      <div className={styles.sub}>
        <ThemedText size={fontSize - 4} style={styles.name}>
          {name}
        </ThemedText>
        <ThemedText size={fontSize - 4} fontWeight={600}>
          {quantity}
          <span style={{ fontSize: fontSize - 3 }}>{gap + unit}</span>
        </ThemedText>
        <ThemedText size={fontSize - 3} textAlign="right" style={styles.subSum}>
          {sum}
        </ThemedText>
      </div>
    );
  }
  // For name and sum only: the quantity stays at 600 when the bill isn't bold.
  const fontWeight = isBold ? 700 : 400;
  return (
    <div className={styles.main}>
      <ThemedText size={fontSize - 2} fontWeight={isBold ? 700 : 600} style={styles.quantity}>
        {quantity + gap + unit}
      </ThemedText>
      <ThemedText size={fontSize - 2} fontWeight={fontWeight} style={styles.name}>
        {name}
      </ThemedText>
      <ThemedText size={fontSize - 2} fontWeight={fontWeight} textAlign="right" style={styles.sum}>
        {sum}
      </ThemedText>
    </div>
  );
});
