import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { selectInvoice } from '@/features/invoice/selectors';
import { changeInvoice } from '../operations/changeInvoice';
import { submitInvoice } from '../operations/submitInvoice';
import { ClientCountStatisticsSelector } from './ClientCountStatisticsSelector';
import type { StatisticsAnswers } from './rules/answers';
import { answeredFields, answersOf } from './rules/answers';
import { useInvoiceStatisticsConfigs } from './useInvoiceStatisticsConfigs';

/** The others hear of it at once. What is just being ordered is not yet for the kitchen. */
const saveAnswers =
  (invoiceNo: number, answers: StatisticsAnswers): ThunkAction =>
  (dispatch, getState) => {
    dispatch(changeInvoice(answeredFields(answers), invoiceNo));
    const own = selectInvoice(getState(), invoiceNo)?.own;
    if (own?.synced && !own.fetching) dispatch(submitInvoice(invoiceNo, true, false));
  };

interface InvoiceStatisticsModalProps {
  invoiceNo: number;
  onClose: () => void;
}

/** Changes what was answered about a bill. It is there while it is open. */
export function InvoiceStatisticsModal({ invoiceNo, onClose }: InvoiceStatisticsModalProps) {
  const dispatch = useDispatch();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const questions = useInvoiceStatisticsConfigs('edit');
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo));
  const [answers, setAnswers] = useState(() => answersOf(invoice ?? initialInvoice()));
  const save = (): void => {
    dispatch(saveAnswers(invoiceNo, answers));
    onClose();
  };
  return (
    <ConfirmModal
      visible
      size="large"
      title="labels.statistics.title"
      alwaysShowClose={isMobile}
      onClose={onClose}
      onSecondaryPress={isMobile ? undefined : onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={isMobile ? undefined : save}
      primaryButtonLabel="labels.button.save"
    >
      <ClientCountStatisticsSelector
        questions={questions}
        answers={answers}
        onAnswer={(given) => setAnswers((held) => ({ ...held, ...given }))}
        handleConfirm={save}
        isConfirmEnabled
        isEdit
      />
    </ConfirmModal>
  );
}
