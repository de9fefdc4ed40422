import { useContext } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import type { InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { paymentTypeName } from '@/features/paymentTypes/rules/paymentTypeName';
import { useTranslate } from '@/translations/useTranslate';
import { AskToGiveBackContext, usePaidBill } from '../entry/paymentPage';
import { isPaymentDeletable } from '../operations/giveBack';
import { selectOtherTaker, selectPayment } from '../selectors';

const ROW_HEIGHT = 52;
const SHOWN_ROWS = 3;

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  section: { display: 'flex', flexShrink: 0, flexDirection: 'column', gap: sizing.spacing[20] },
  scroll: {
    maxHeight: SHOWN_ROWS * ROW_HEIGHT + 2 * sizing.spacing[20],
    borderRadius: sizing.borderRadius.md,
    background: colors.backgroundColors.lighter,
  },
  list: { margin: 0, padding: `${sizing.spacing[20]}px ${sizing.spacing[40]}px`, listStyle: 'none' },
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[40], height: ROW_HEIGHT },
  name: { flex: 1, minWidth: 0 },
  /** Keeps its place, so that the sums stand below each other. */
  noButton: { visibility: 'hidden' },
}));

interface PaymentRowProps {
  payment: InvoicePayment;
  onDelete: () => void;
}

function PaymentRow({ payment, onDelete }: PaymentRowProps) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  const translate = useTranslate();
  const { paymentTypes } = useSelector(selectPayment);
  const isDeletable = useSelector((state) => isPaymentDeletable(state, payment));
  const pos = useSelector((state) => selectOtherTaker(state, payment));
  // Where each till has a terminal of the same kind, only the other one may know the card.
  const isBoundThere = !isDeletable || !!paymentFacts(payment.paymentType).runsOnTerminal;
  const name = paymentTypeName(payment.paymentType, paymentTypes) ?? translate('labels.payment.paymentNameFallback');
  return (
    <li className={styles.row}>
      <ThemedText style={styles.name} numberOfLines={1}>
        {pos && isBoundThere ? `${name}, ${translate('labels.pos', { pos })}` : name}
      </ThemedText>
      <ThemedText fontWeight={600}>{moneyText(payment.paymentSum)}</ThemedText>
      <RoundIconButton
        icon="delete-outline"
        size="small"
        label="labels.paymentCancellation.title"
        iconColor={colors.font.error}
        disabled={!isDeletable}
        style={isDeletable ? undefined : styles.noButton}
        onPress={onDelete}
        testID={`deletePayment-${payment.rowId}`}
      />
    </li>
  );
}

/** What was paid so far, the latest first; a payment typed wrong can be taken back. */
export function PaymentsList() {
  const styles = useStyles();
  const { invoice } = usePaidBill();
  const askToGiveBack = useContext(AskToGiveBackContext);
  if (invoice.payments.length === 0) return null;
  return (
    <section className={styles.section}>
      <TranslatedText as="h2" value="labels.payment.paid" capitalized size="sm" fontWeight={700} accent="secondary" />
      <FadedScroll containerStyle={styles.scroll}>
        <ul className={styles.list}>
          {invoice.payments.toReversed().map((payment) => (
            <PaymentRow key={payment.rowId} payment={payment} onDelete={() => askToGiveBack(payment)} />
          ))}
        </ul>
      </FadedScroll>
    </section>
  );
}
