/*
 * Joins the steps of a gift card payment on one page: entering the card, looking at its balance
 * and confirming the charge. One call of the payment hook supplies the state for both steps, and
 * whether a balance is held decides which of them is shown. Notices about a running charge, an
 * error, an unsynced bill or an unconfirmed attempt stand around that step.
 */
import { Icon } from '@/components/icons/Icon';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { useBarcodeScanner } from '@/features/devices/readers/useBarcodeScanner';
import { useMagnetCardReader } from '@/features/devices/readers/useMagnetCardReader';
import { InvoiceSyncNotice } from '@/features/payment/entry/InvoiceSyncNotice';
import { OpenChargeBox } from '@/features/payment/entry/OpenChargeBox';
import { PaymentFrame } from '@/features/payment/entry/PaymentFrame';
import { selectPayment } from '@/features/payment/selectors';
import { useTranslate } from '@/translations/useTranslate';
import { GiftoCardDetails } from './GiftoCardDetails';
import { GiftoCardForm } from './GiftoCardForm';
import { useGiftoPaymentState } from './useGiftoPaymentState';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  notice: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  error: { color: colors.font.error },
}));

/** Takes a payment with a gift card that another company has issued. */
export function GiftoPaymentView() {
  const styles = useStyles();
  const translate = useTranslate();
  const payment = useGiftoPaymentState();
  // Both devices feed the same handler, which looks for a card number anywhere in the text, so
  // neither needs its own parsing. They stay connected while the details are shown, where another
  // card's number leads back to the form.
  useBarcodeScanner(payment.read);
  useMagnetCardReader(payment.read);
  // This flag comes from the shared payment state, unlike isRunning, which is also set while a
  // balance is being read.
  const isCharging = useSelector((state) => selectPayment(state).roomChargePending);
  const { attempt, balance, error, sync, canConfirm, isRunning, confirm } = payment;
  // A running charge goes before an error, so an old message can't stand beside the spinner. An
  // empty error text renders nothing.
  const notice = isCharging ? (
    <div className={styles.notice} role="status">
      <Spinner />
      <TranslatedText value="labels.gifto.paymentInProgress" />
    </div>
  ) : (
    error && (
      <div className={styles.notice} role="alert" data-testid="giftoError">
        <Icon name="error-outline" style={styles.error} />
        <ThemedText textAlign="start" accent="error">
          {error}
        </ThemedText>
      </div>
    )
  );
  // canConfirm says nothing of a running request, so isRunning is tested here as well. With an
  // open attempt the same handler sends the charge again, which the label tells the cashier.
  const button = {
    onPress: confirm,
    disabled: !canConfirm || isRunning,
    label: attempt ? 'labels.gifto.retry' : 'labels.button.confirm',
  } as const;
  // The box for an open attempt waits until no charge is pending; otherwise the cashier could be
  // offered another way to pay while the answer is still due. Dropping the balance, by changing
  // the card or after an invalid card error, brings the form back.
  return (
    <PaymentFrame button={button} isRunning={isCharging} notice={notice} testID="giftoPaymentView">
      <div className={styles.view}>
        {!sync.invoiceSynced && <InvoiceSyncNotice {...sync} />}
        {attempt && !isCharging && (
          <OpenChargeBox
            text={translate('labels.gifto.unconfirmedAttempt', {
              amount: moneyText(attempt.amount),
              card: attempt.cardLast4,
            })}
            warning="labels.gifto.payAnotherWayWarning"
            claim="labels.gifto.payAnotherWayConfirm"
            onPayAnotherWay={payment.payAnotherWay}
          />
        )}
        {balance ? <GiftoCardDetails card={balance} payment={payment} /> : <GiftoCardForm {...payment} />}
      </div>
    </PaymentFrame>
  );
}
