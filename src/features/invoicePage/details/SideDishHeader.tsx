import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { Pressable } from '@/components/press/Pressable';
import { touchTarget } from '@/components/press/touchTarget';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { selectProduct } from '@/features/catalog/selectors';
import type { InvoiceRow } from '@/features/invoice/types';

interface SideDishHeaderProps {
  row: InvoiceRow;
  master: InvoiceRow;
  showRow: (rowId: number) => void;
  close: () => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  header: { display: 'flex', alignItems: 'center', gap: sizing.spacing[40], padding: sizing.spacing[50] },
  names: { flex: 1, minWidth: 0 },
  master: { ...touchTarget, color: colors.font.link },
}));

/** Whole, as the back office calls the product. */
export function titleOfRow(state: RootState, { productId }: InvoiceRow): string {
  const product = selectProduct(state, productId);
  return product?.productOriginalName ?? product?.productName ?? '';
}

/** A side dish names its dish, and leads back to it. */
export function SideDishHeader({ row, master, showRow, close }: SideDishHeaderProps) {
  const styles = useStyles();
  const [title, dish] = [
    useSelector((state) => titleOfRow(state, row)),
    useSelector((state) => titleOfRow(state, master)),
  ];
  return (
    <header className={styles.header}>
      <div className={styles.names}>
        <Pressable style={styles.master} onPress={() => showRow(master.rowId)}>
          <ThemedText size="sm" accent="inherit">
            {dish}
          </ThemedText>
        </Pressable>
        <ThemedText as="h2" type="title" size="2xl" fontWeight={600}>
          {title}
        </ThemedText>
      </div>
      <RoundIconButton icon="close" label="labels.button.close" onPress={close} testID="close-row-details-button" />
    </header>
  );
}
