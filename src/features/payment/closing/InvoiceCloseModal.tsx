import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { StepPoints } from '@/components/dialogs/StepPoints';
import { useLatest } from '@/components/hooks/useLatest';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import type { CloseStep } from './closeSteps';
import { closeSteps } from './closeSteps';
import { codesToEarn, earnCodes } from './earnCodes';
import type { ClosingBill } from './types';
import type { CloseDialog } from './useCloseDialog';
import { useCloseDialog } from './useCloseDialog';

const useStyles = makeThemedStyles(({ sizing }) => ({
  steps: { marginBottom: sizing.spacing[50] },
}));

/** The bill as it was last seen, should it leave the till under the dialog. */
function useLastSeen(invoiceNo: number): Invoice {
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo));
  const [seen, setSeen] = useState(() => invoice ?? { ...initialInvoice(), invoiceNo });
  if (invoice && invoice !== seen) setSeen(invoice);
  return invoice ?? seen;
}

const nothingEarned: Record<number, number> = {};

/** The message lies where the next guest's payment is confirmed: guests who share a bill pay one after the other. */
const SUCCESS_TOAST = { type: 'success', placement: 'bottom', duration: 1500 } as const;

/** Begins the dialog, once: first the codes that the bill earns, then its end when there is nothing to ask. */
function useOpening({ invoiceNo, amounts }: ClosingBill, { confirm, receipt }: CloseDialog): boolean {
  const dispatch = useDispatch();
  const [codes] = useState(() => (amounts.endInvoice ? dispatch(codesToEarn(invoiceNo)) : nothingEarned));
  const [isEarning, setEarning] = useState(Object.keys(codes).length > 0);
  const hasNothingToAsk = useSelector((state) => closeSteps(state, amounts, receipt, false).length === 0);
  const [opening] = useState({ isOver: false });
  const end = useLatest(confirm);
  const open = async (): Promise<void> => {
    if (isEarning) await dispatch(earnCodes(invoiceNo, codes));
    setEarning(false);
    if (!hasNothingToAsk) return;
    showToaster('labels.transaction.success', SUCCESS_TOAST);
    await end.current(true);
  };
  useEffect(() => {
    if (opening.isOver) return;
    opening.isOver = true;
    open().catch((error) => void addPosErrorLog(`Invoice ${invoiceNo} did not end by itself: ${error}`));
  });
  return isEarning;
}

/**
 * Follows every payment: the change, the receipt, and whatever the shop asks before a bill may end. With nothing to say
 * or to ask it ends by itself and is never seen.
 */
export function InvoiceCloseModal(bill: ClosingBill) {
  const styles = useStyles();
  const invoice = useLastSeen(bill.invoiceNo);
  const dialog = useCloseDialog(bill, invoice);
  const isEarning = useOpening(bill, dialog);
  const steps = useSelector((state) => closeSteps(state, bill.amounts, dialog.receipt, isEarning), sameSteps);
  const [at, setAt] = useState(0);
  const step = steps[Math.min(at, steps.length - 1)];
  if (!step) return null;
  const isLast = step === steps.at(-1);
  return (
    <ConfirmModal
      visible
      title="labels.transaction.success"
      dismissable={false}
      alwaysHideCloseSign
      size="medium"
      onPrimaryPress={isLast ? () => dialog.confirm() : () => setAt(at + 1)}
      primaryButtonLabel={isLast ? 'labels.button.confirm' : 'labels.button.next'}
      primaryDisabled={isLast && (dialog.isIncomplete || isEarning)}
      primaryButtonProps={{ maxWidth: true }}
      onSecondaryPress={at > 0 ? () => setAt(at - 1) : undefined}
      secondaryButtonLabel="labels.button.back"
    >
      {steps.length > 1 && <StepPoints steps={steps} activeStep={at + 1} style={styles.steps} />}
      <step.View invoice={invoice} amounts={bill.amounts} dialog={dialog} isEarning={isEarning} />
    </ConfirmModal>
  );
}

const sameSteps = (a: readonly CloseStep[], b: readonly CloseStep[]): boolean =>
  a.length === b.length && a.every((step, index) => step === b[index]);
