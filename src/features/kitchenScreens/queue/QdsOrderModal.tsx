import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { QueueOrder } from './queueOrders';
import { changeable } from './queueOrders';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: sizing.spacing[30],
    padding: `${sizing.spacing[25]}px 0`,
    '& + &': { borderTop: `1px solid ${colors.border.light}` },
  },
  wish: { fontStyle: 'italic' },
  calledOff: { opacity: 0.6, textDecoration: 'line-through' },
}));

interface QdsOrderModalProps {
  order: QueueOrder;
  onClose: () => void;
}

/** What a guest gets for their number. */
export function QdsOrderModal({ order: { queueNumber, rows }, onClose }: QdsOrderModalProps) {
  const styles = useStyles();
  const wanted = changeable(
    rows,
    useSelector(({ kds }) => kds.statuses),
  );
  return (
    <ConfirmModal
      visible
      translateTitle={false}
      title={`#${queueNumber}`}
      primaryButtonLabel="labels.button.close"
      onPrimaryPress={onClose}
      onClose={onClose}
    >
      {rows.map((row) => (
        <div key={row.rowId} className={cx(styles.row, !wanted.includes(row) && styles.calledOff)}>
          <span>
            <ThemedText fontWeight={600}>{row.productName}</ThemedText>
            {row.specialWish && (
              <ThemedText size="sm" accent="secondary" style={styles.wish}>
                {row.specialWish}
              </ThemedText>
            )}
          </span>
          <ThemedText fontWeight={700}>
            {row.measureUnit ? `${row.quantity} ${row.measureUnit}` : row.quantity}
          </ThemedText>
        </div>
      ))}
    </ConfirmModal>
  );
}
