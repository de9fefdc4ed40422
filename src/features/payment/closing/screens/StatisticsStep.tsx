/*
 * Asks the statistics questions set for "after" and gathers the replies in the dialog's answers;
 * confirming or cancelling moves the dialog on or back.
 */
import { ClientCountStatisticsSelector } from '@/features/billing/questions/ClientCountStatisticsSelector';
import { isAnswered } from '@/features/billing/questions/rules/answers';
import { useInvoiceStatisticsConfigs } from '@/features/billing/questions/useInvoiceStatisticsConfigs';
import type { CloseStepProps } from '../closeSteps';

export function StatisticsStep({ dialog: { answers, answer }, goOn, goBack }: CloseStepProps) {
  const questions = useInvoiceStatisticsConfigs('after');
  const { statistics } = answers;
  // New replies are laid over the earlier ones. Without questions `every` is true, so confirming
  // is possible at once.
  return (
    <ClientCountStatisticsSelector
      questions={questions}
      answers={statistics}
      onAnswer={(given) => answer({ statistics: { ...statistics, ...given } })}
      handleConfirm={goOn}
      isConfirmEnabled={questions.every((question) => isAnswered(question, statistics))}
      onCancel={goBack}
    />
  );
}
