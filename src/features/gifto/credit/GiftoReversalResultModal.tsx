import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import type { GiftoCreditResult } from '../rules/creditResults';
import { isUnknownGiftoCreditReversal } from '../rules/creditResults';
import { giftoErrorText } from '../rules/errors';
import type { GiftoCreditReversal } from './useGiftoCreditReversal';

type ModalProps = GiftoCreditReversal['modalProps'];

const useStyles = makeThemedStyles(({ sizing }) => ({
  body: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

function resultText(result: GiftoCreditResult): string {
  const { payment, ok, reason } = result;
  const values = { card: payment.card, sum: moneyText(payment.paymentSum) };
  if (ok) return translate('labels.gifto.reversal.resultReturned', values);
  if (isUnknownGiftoCreditReversal(result)) return translate('labels.gifto.reversal.resultUnknown', values);
  const why = giftoErrorText(reason ?? { errorCode: '' }, false);
  return translate('labels.gifto.reversal.resultNotReturned', { ...values, reason: why });
}

/** A hint, or while the till is offline why nothing can be returned. */
function Hint({ text }: { text: PlainTranslationKey }) {
  const isOnline = useSelector((state) => state.offline.online);
  return isOnline ? (
    <TranslatedText textAlign="start" value={text} accent="secondary" />
  ) : (
    <TranslatedText textAlign="start" value="labels.gifto.reversal.offline" accent="error" />
  );
}

function Question({ step, amount, onYes, onNo }: ModalProps) {
  const translated = useTranslate();
  const isOnline = useSelector((state) => state.offline.online);
  const isBusy = step === 'reversing';
  return (
    <ConfirmModal
      visible
      dismissable={false}
      translateTitle={false}
      title={translated('labels.gifto.reversal.returnToCardTitle', { amount: moneyText(amount) })}
      primaryButtonLabel="labels.button.yes"
      primaryDisabled={!isOnline}
      primaryButtonProps={{ loading: isBusy }}
      onPrimaryPress={onYes}
      secondaryButtonLabel="labels.button.no"
      secondaryDisabled={isBusy}
      onSecondaryPress={onNo}
      onClose={onNo}
      testID="giftoReturn"
    >
      <Hint text="labels.gifto.reversal.returnToCardHint" />
    </ConfirmModal>
  );
}

function Outcome({ step, results, onRetry, onSkip, onDone }: ModalProps) {
  const styles = useStyles();
  useTranslate();
  const isOnline = useSelector((state) => state.offline.online);
  const isBusy = step === 'retrying';
  const isUncertain = results.some(isUnknownGiftoCreditReversal);
  const hasRefusal = results.some((result) => !result.ok && !isUnknownGiftoCreditReversal(result));
  const buttons = isUncertain
    ? ({
        primaryButtonLabel: 'labels.gifto.retry',
        primaryDisabled: !isOnline,
        primaryButtonProps: { loading: isBusy },
        onPrimaryPress: onRetry,
        secondaryButtonLabel: 'labels.gifto.reversal.skip',
        secondaryDisabled: isBusy,
        onSecondaryPress: onSkip,
        onClose: onSkip,
      } as const)
    : ({ primaryButtonLabel: 'labels.button.continue', onPrimaryPress: onDone, onClose: onDone } as const);
  return (
    <ConfirmModal
      visible
      dismissable={false}
      title="labels.gifto.reversal.resultTitle"
      {...buttons}
      testID="giftoReturned"
    >
      <div className={styles.body}>
        {results.map((result) => (
          <ThemedText textAlign="start" key={result.payment.rowId} accent={result.ok ? 'primary' : 'error'}>
            {resultText(result)}
          </ThemedText>
        ))}
        {isUncertain && <Hint text="labels.gifto.reversal.retryHint" />}
        {hasRefusal && (
          <TranslatedText textAlign="start" value="labels.gifto.reversal.refundRemaining" accent="secondary" />
        )}
      </div>
    </ConfirmModal>
  );
}

/** Asks whether money goes back to gift cards, and tells what became of it. */
export function GiftoReversalResultModal(props: ModalProps) {
  switch (props.step) {
    case 'closed':
      return null;
    case 'ask':
    case 'reversing':
      return <Question {...props} />;
    case 'result':
    case 'retrying':
      return <Outcome {...props} />;
    case 'confirmSkip':
      return (
        <ConfirmModal
          visible
          dismissable={false}
          title="labels.gifto.reversal.skipTitle"
          primaryButtonLabel="labels.gifto.reversal.skipConfirm"
          primaryButtonProps={{ type: 'errorPrimary' }}
          onPrimaryPress={props.onSkipConfirm}
          secondaryButtonLabel="labels.button.back"
          onSecondaryPress={props.onSkipBack}
          onClose={props.onSkipBack}
        >
          <TranslatedText textAlign="start" value="labels.gifto.reversal.skipWarning" accent="error" />
        </ConfirmModal>
      );
  }
}
