import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { LayerRank } from '@/components/layers/Layer';
import { ThemedText } from '@/components/text/ThemedText';
import { useTranslate } from '@/translations/useTranslate';
import { unresolvedText } from './run/messages';
import { useCardRun } from './run/state';
import { TerminalPaymentAmounts } from './TerminalPaymentAmounts';

/** Nobody else knows whether the money has moved: there is no way past the answer. */
function MoneyQuestion() {
  const question = useCardRun((run) => run.question);
  useTranslate();
  return (
    <ConfirmModal
      visible={question !== null}
      title={
        question?.pending.reversal
          ? 'labels.terminalPayment.confirmReversalTitle'
          : 'labels.terminalPayment.confirmPaymentTitle'
      }
      size="small"
      dismissable={false}
      onPrimaryPress={() => question?.answer(true)}
      primaryButtonLabel="labels.button.yes"
      onSecondaryPress={() => question?.answer(false)}
      secondaryButtonLabel="labels.button.no"
      testID="moneyQuestion"
    >
      <ThemedText textAlign="start" size="lg">
        {question && unresolvedText(question.pending)}
      </ThemedText>
    </ConfirmModal>
  );
}

function PaperQuestion() {
  const question = useCardRun((run) => run.paperQuestion);
  return (
    <ConfirmModal
      visible={question !== null}
      title="labels.terminalPayment.printCustomerReceiptConfirm"
      size="small"
      dismissable={false}
      onPrimaryPress={() => question?.answer(true)}
      primaryButtonLabel="labels.print"
      onSecondaryPress={() => question?.answer(false)}
      secondaryButtonLabel="labels.button.no"
      testID="customerReceiptQuestion"
    />
  );
}

/** All that a card payment shows and asks, wherever the user is by then. */
export function CardPaymentDialogs() {
  return (
    <>
      <LayerRank value={1}>
        <TerminalPaymentAmounts />
      </LayerRank>
      {/* The terminal waits for the answer: as a tablet is turned, what it does may open anew after the question. */}
      <LayerRank value={2}>
        <MoneyQuestion />
        <PaperQuestion />
      </LayerRank>
    </>
  );
}
