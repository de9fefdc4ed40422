import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { StepPoints } from '@/components/dialogs/StepPoints';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { useSetting } from '@/features/config/useSetting';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { selectInvoice } from '@/features/invoice/selectors';
import { changeInvoice } from '../operations/changeInvoice';
import { ClientCountStatisticsSelector } from './ClientCountStatisticsSelector';
import { InvoiceFeatureModal } from './InvoiceFeatureModal';
import { answeredFields, answersOf, isAnswered } from './rules/answers';
import { isFeatureAcceptable } from './rules/featureText';
import type { OpeningQuestions } from './rules/openingQuestions';
import { useInvoiceStatisticsConfigs } from './useInvoiceStatisticsConfigs';

const statistics = { key: 'statistics', title: 'labels.statistics.title' } as const;
const feature = { key: 'feature', title: 'labels.invoiceFeature' } as const;

const useStyles = makeThemedStyles(({ sizing }) => ({ points: { marginBottom: sizing.spacing[50] } }));

/** The answers as they are being given, and whether each step has them all. */
function useAnswers(invoiceNo: number) {
  const questions = useInvoiceStatisticsConfigs('before');
  const mandatory = useSetting('featureMandatory');
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo)) ?? initialInvoice();
  // A new bill is for one guest as long as nobody has said so.
  const [answers, setAnswers] = useState(() => ({ ...answersOf(invoice), clientCount: '' }));
  const [text, setText] = useState(invoice.feature ?? '');
  return {
    questions,
    answers,
    text,
    setText,
    onAnswer: (given: Partial<typeof answers>) => setAnswers((held) => ({ ...held, ...given })),
    isFeatureMandatory: mandatory.isOn,
    isComplete: {
      statistics: questions.every((question) => isAnswered(question, answers)),
      feature: isFeatureAcceptable(text, mandatory),
    },
  };
}

interface InvoiceInitialConfigModalProps {
  invoiceNo: number;
  configToRequest: OpeningQuestions;
  onClose: () => void;
  /** Leaves the bill. */
  onCloseInvoice: () => void;
}

/** What the shop wants to know before anything is put on a bill. It is there while it is open. */
export function InvoiceInitialConfigModal({ invoiceNo, configToRequest, ...page }: InvoiceInitialConfigModalProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const given = useAnswers(invoiceNo);
  const steps = [...(configToRequest.statistics ? [statistics] : []), ...(configToRequest.feature ? [feature] : [])];
  const [at, setAt] = useState(0);
  const step = steps[at] ?? feature;

  const goOn = (): void => {
    if (at < steps.length - 1) {
      setAt(at + 1);
      return;
    }
    const fields = {
      ...(configToRequest.feature ? { feature: given.text.trim(), featureFilled: true } : {}),
      ...(configToRequest.statistics ? answeredFields(given.answers) : {}),
    };
    dispatch(changeInvoice(fields, invoiceNo));
    page.onClose();
  };
  const cancel = (): void => {
    page.onClose();
    if (configToRequest.statistics || given.isFeatureMandatory) page.onCloseInvoice();
    else dispatch(changeInvoice({ featureFilled: true }, invoiceNo));
  };

  const hasOwnButtons = isMobile && step === statistics;
  return (
    <ConfirmModal
      visible
      dismissable={false}
      alwaysHideCloseSign
      size={step === statistics ? 'large' : 'medium'}
      title={steps.length > 1 ? 'labels.newBill' : step.title}
      onSecondaryPress={hasOwnButtons ? undefined : at > 0 ? () => setAt(at - 1) : cancel}
      secondaryButtonLabel={at > 0 ? 'labels.button.back' : 'labels.button.cancel'}
      onPrimaryPress={hasOwnButtons ? undefined : goOn}
      primaryButtonLabel={at < steps.length - 1 ? 'labels.button.next' : 'labels.button.confirm'}
      primaryDisabled={!given.isComplete[step.key]}
    >
      {steps.length > 1 && <StepPoints steps={steps} activeStep={at + 1} style={styles.points} />}
      {step === statistics ? (
        <ClientCountStatisticsSelector
          questions={given.questions}
          answers={given.answers}
          onAnswer={given.onAnswer}
          handleConfirm={goOn}
          isConfirmEnabled={given.isComplete.statistics}
          onCancel={cancel}
        />
      ) : (
        <InvoiceFeatureModal invoiceFeature={given.text} handleFeatureChange={given.setText} />
      )}
    </ConfirmModal>
  );
}
