import { LYING_PHONE } from '@/components/theme/lyingPhone';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PaymentModalActionsProvider } from '../entry/paymentFooter';
import { PaymentMethodDialog } from './PaymentMethodDialog';
import { PaymentsList } from './PaymentsList';
import { PaymentTypeList } from './PaymentTypeList';

const useStyles = makeThemedStyles(({ sizing }) => ({
  pane: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[50],
    minHeight: 0,
    padding: `${sizing.spacing[50]}px ${sizing.spacing[40]}px 0`,
    // Below a few payments the ways to pay would have no height left to scroll in.
    [LYING_PHONE]: { overflowY: 'auto', '& > *': { flexShrink: 0 } },
  },
}));

/** On a phone the chosen way to pay opens in a dialog of its own. */
export function PaymentTypesPane() {
  const styles = useStyles();
  return (
    <div className={styles.pane}>
      <PaymentsList />
      <PaymentTypeList />
      <PaymentModalActionsProvider>
        <PaymentMethodDialog />
      </PaymentModalActionsProvider>
    </div>
  );
}
