import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TextInput } from '@/components/inputs/TextInput';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { voidInvoice } from '@/features/billing/reversal/operations/voidInvoice';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { giveBackBeforeVoid, whyNotVoid } from '@/features/payment/operations/giveBack';
import { useReturning } from '@/features/payment/useReturning';
import { selectCurrentUser } from '@/features/waiter/selectors';
import { useTranslate } from '@/translations/useTranslate';

const useStyles = makeThemedStyles(({ sizing }) => ({
  status: { marginTop: sizing.spacing[30] },
}));

const voidInName =
  (invoiceNo: number, comment: string): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    const { currentUser } = selectCurrentUser(getState());
    const rows = selectInvoiceRows(getState(), invoiceNo);
    const fields = { description: 'Void invoice' };
    dispatch(addLog(composeInvoiceLog(PosAction.invoiceVoid, invoice, rows, currentUser, fields)));
    dispatch(voidInvoice(invoice, currentUser.vxUserId ?? 0, comment));
  };

interface InvoiceVoidModalProps {
  invoiceNo: number;
  onClose: () => void;
  onCloseInvoice: () => void;
}

/** Gives up the whole bill, once the waiter is sure. It is there while it is open. */
export function InvoiceVoidModal({ invoiceNo, onClose, onCloseInvoice }: InvoiceVoidModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const dispatch = useDispatch();
  const blocked = useSelector((state) => whyNotVoid(state, invoiceNo));
  const { start, isRunning, progress, failure } = useReturning();
  const [comment, setComment] = useState('');

  const confirm = async (): Promise<void> => {
    if (!(await start((returning) => dispatch(giveBackBeforeVoid(invoiceNo, returning))))) return;
    dispatch(voidInName(invoiceNo, comment));
    onClose();
    onCloseInvoice();
  };
  const close = (): void => {
    if (!isRunning) onClose();
  };
  const problem = failure || (blocked && translate(blocked));
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.voiding.confirmVoiding"
      dismissable={!isRunning}
      onClose={close}
      onSecondaryPress={close}
      secondaryButtonLabel="labels.button.cancel"
      secondaryDisabled={isRunning}
      onPrimaryPress={confirm}
      primaryButtonLabel="labels.button.yes"
      primaryDisabled={!!blocked}
      primaryButtonProps={{ type: 'errorPrimary' }}
    >
      <TextInput
        label="labels.voiding.voidComment"
        property="comment"
        value={comment}
        onTextChange={(_property, text) => setComment(text)}
      />
      {(isRunning || problem) && (
        <ThemedText textAlign="start" accent={isRunning ? 'secondary' : 'error'} style={styles.status}>
          {isRunning ? progress : problem}
        </ThemedText>
      )}
    </ConfirmModal>
  );
}
