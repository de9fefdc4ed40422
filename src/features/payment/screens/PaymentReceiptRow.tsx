import { memo } from 'react';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { selectProduct } from '@/features/catalog/selectors';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';
import { GET_UNKNOWN_PRODUCT } from '@/features/printing/receipt/productKeywords';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'grid',
    gridTemplateColumns: 'minmax(56px, auto) 1fr auto',
    gap: `2px ${sizing.spacing[25]}px`,
    padding: `${sizing.spacing[20]}px ${sizing.spacing[25]}px`,
    '&:nth-child(odd)': { background: colors.backgroundColors.gray },
  },
}));

interface LineProps {
  row: InvoiceRow;
  isSide?: boolean;
}

function Line({ row, isSide = false }: LineProps) {
  const product = useSelector((state) => selectProduct(state, row.productId)) ?? GET_UNKNOWN_PRODUCT();
  const precision = useSelector((state) => state.config.salePricePrecision);
  const amount = `${row.quantity} ${product.mainUnit?.toLowerCase() || 'x'}`;
  const size = 'sm';
  return (
    <>
      <ThemedText size={size} fontWeight={600}>
        {isSide ? '' : amount}
      </ThemedText>
      <ThemedText size={size} fontWeight={isSide ? 400 : 600}>
        {isSide ? `${product.productName} ${amount}` : product.productName}
      </ThemedText>
      <ThemedText size={size} accent="primaryMuted" textAlign="right">
        {moneyText(getRowSums(row, precision).finalSum, precision)}
      </ThemedText>
    </>
  );
}

interface PaymentReceiptRowProps {
  row: InvoiceRow;
  /** Its side dishes and its deposit. */
  subRows: readonly InvoiceRow[];
}

const isSameRow = (a: InvoiceRow, b: InvoiceRow | undefined): boolean =>
  a === b ||
  (a.productId === b?.productId &&
    a.quantity === b.quantity &&
    a.discountPrice === b.discountPrice &&
    a.plannedPrice === b.plannedPrice &&
    a.rowId === b.rowId);

const isSame = (a: PaymentReceiptRowProps, b: PaymentReceiptRowProps): boolean =>
  isSameRow(a.row, b.row) &&
  a.subRows.length === b.subRows.length &&
  a.subRows.every((row, at) => isSameRow(row, b.subRows[at]));

/** One product on the bill with all that hangs on it. */
export const PaymentReceiptRow = memo(({ row, subRows }: PaymentReceiptRowProps) => {
  const styles = useStyles();
  return (
    <li className={styles.row}>
      <Line row={row} />
      {subRows.map((side) => (
        <Line key={side.rowId} row={side} isSide />
      ))}
    </li>
  );
}, isSame);
