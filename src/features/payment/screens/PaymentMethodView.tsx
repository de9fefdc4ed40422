import { useLaterCode } from '@/components/hooks/useLaterCode';
import { Icon } from '@/components/icons/Icon';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useSelector } from '@/core/store/hooks';
import { PaymentAmountView } from '../entry/PaymentAmountView';
import { viewOfPayment } from '../offeredTypes';
import { selectPayment } from '../selectors';

const useStyles = makeThemedStyles(({ sizing }) => ({
  placeholder: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[40],
  },
}));

function PaymentTypeNotSelectedPlaceholder() {
  const styles = useStyles();
  const { colors } = useAppTheme();
  return (
    <div className={styles.placeholder}>
      <Icon name="wallet-outline" size={42} color={colors.font.secondary} />
      <TranslatedText
        value="labels.payment.paymentTypeNotSelectedPlaceholder"
        type="title"
        size="xl"
        fontStyle="italic"
        accent="secondary"
      />
    </div>
  );
}

/** The view that takes the chosen payment. */
export function PaymentMethodView() {
  const { paymentType } = useSelector(selectPayment);
  const view = useSelector((state) => (paymentType === null ? undefined : viewOfPayment(state, paymentType)));
  const OwnView = useLaterCode(view === 'sum' ? undefined : view);
  if (paymentType === null) return <PaymentTypeNotSelectedPlaceholder />;
  if (view === 'sum') return <PaymentAmountView key={paymentType} paymentTypeId={paymentType} />;
  return OwnView && <OwnView key={paymentType} paymentTypeId={paymentType} />;
}
