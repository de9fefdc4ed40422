/*
 * Shows the masked card, its balance and its expiry, and lets the cashier set the sum to take from
 * it. It holds no state: values and handlers come from the payment hook, and typed text goes back
 * there as it is. An expired card gets a warning in place of the sum field, so that only changing
 * the card is left to do.
 */
import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import { NumberInput } from '@/components/inputs/NumberInput';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { moneyText } from '@/core/utils/money';
import { useTranslate } from '@/translations/useTranslate';
import type { GiftoBalance } from '../types';
import type { GiftoPayment } from './useGiftoPaymentState';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  details: { display: 'flex', flexDirection: 'column', alignItems: 'stretch', gap: sizing.spacing[30] },
  card: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[10],
    border: `1px solid ${colors.border.medium}`,
    borderRadius: sizing.borderRadius.lg,
    padding: sizing.spacing[40],
  },
  expired: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20], color: colors.font.error },
  change: { alignSelf: 'flex-start' },
}));

/** The card whose balance was read, and how much of it is to be used. */
export function GiftoCardDetails({ card, payment }: { card: GiftoBalance; payment: GiftoPayment }) {
  const styles = useStyles();
  const translate = useTranslate();
  // The amount is already settled by the hook: that of an open attempt if there is one, else the
  // typed sum. The maximum is the smaller of unpaid sum and balance, so a bill of 40 and a card
  // with 25 give 25.
  const { attempt, amount, maxAmount, isRunning } = payment;
  // A retry has to ask for the same sum as the first try, so an open attempt locks the field, as
  // does a running request. The button for changing the card heeds only the running request: an
  // open attempt still lets the card be entered again.
  const isLocked = !!attempt || isRunning;
  // The hint follows the lock, because naming a maximum would mislead where the sum can't be
  // changed.
  const hint = isLocked
    ? translate('labels.gifto.amountLocked')
    : translate('labels.gifto.maxAmount', { max: moneyText(maxAmount) });
  return (
    <div className={styles.details}>
      <section className={styles.card}>
        <TranslatedText value="labels.gifto.card" i18nOptions={{ card: card.maskedPan }} size="lg" fontWeight={700} />
        <TranslatedText value="labels.gifto.balance" i18nOptions={{ balance: moneyText(card.balance) }} />
        <TranslatedText value="labels.gifto.validTo" i18nOptions={{ validTo: card.validTo }} accent="secondary" />
        {card.isExpired && (
          <div className={styles.expired} role="alert">
            <Icon name="error-outline" />
            <TranslatedText value="labels.gifto.expired" accent="error" fontWeight={700} />
          </div>
        )}
      </section>
      {!card.isExpired && (
        <NumberInput
          label="labels.gifto.amount"
          value={amount}
          onTextChange={(_property, typed) => payment.typeAmount(typed)}
          allowNegative={false}
          toFixedDecimal={DECIMALS_TO_SHOW}
          maxValue={maxAmount}
          disabled={isLocked}
          hintMessage={hint}
          testID="giftoAmount"
        />
      )}
      <Button
        type="text"
        leftIcon="arrow-back"
        label="labels.gifto.changeCard"
        disabled={isRunning}
        onPress={payment.changeCard}
        style={styles.change}
      />
    </div>
  );
}
