import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { InvoiceInfoPanel } from './InvoiceInfoPanel';
import { PaymentsList } from './PaymentsList';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  panel: {
    display: 'flex',
    flex: '0 0 40%',
    flexDirection: 'column',
    gap: sizing.spacing[25],
    minWidth: 0,
    minHeight: 0,
    padding: sizing.spacing[40],
    background: colors.backgroundColors.secondaryOnLighter,
  },
}));

export function PaymentSidePanel() {
  const styles = useStyles();
  return (
    <aside className={styles.panel}>
      <PaymentsList />
      <InvoiceInfoPanel />
    </aside>
  );
}
