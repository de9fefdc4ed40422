import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { errorText } from '@/core/api/errorText';
import { store } from '@/core/store/holder';
import { useDispatch } from '@/core/store/hooks';
import type { Device } from '@/features/devices/types';
import type { InvoicePayment } from '@/features/invoice/types';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { takerOf } from './cardDevice';
import type { PaidBill } from './operations/paymentsOfBill';
import { PaymentsSearch, usePaymentChoice } from './PaymentsSearch';

interface LastTransactionModalProps {
  /** For payments that name none. */
  terminal: Device | undefined;
  invoice?: PaidBill;
  handleClose: () => void;
}

/** Prints the receipts of an earlier card payment again. */
export function LastTransactionModal({ terminal: fallback, invoice, handleClose }: LastTransactionModalProps) {
  const dispatch = useDispatch();
  const { run, isRunning } = useRunGuard();
  const choice = usePaymentChoice(invoice);
  const { selected } = choice;
  const [error, setError] = useState('');

  const printerOf = (payment: InvoicePayment) => {
    const device = payment.paymentDevice ? takerOf(store.getState(), payment) : fallback;
    const reprint = device && cardTerminal(device.deviceId)?.reprint;
    return reprint && payment[reprint.by] ? () => reprint.print(payment, device) : undefined;
  };
  const print = async (): Promise<void> => {
    const reprint = selected && printerOf(selected);
    if (!reprint) return;
    setError('');
    try {
      await dispatch(reprint());
      handleClose();
    } catch (failure) {
      setError(errorText(failure));
    }
  };
  return (
    <ConfirmModal
      visible
      title="labels.terminalPayment.getLastTransactionTitle"
      onClose={handleClose}
      onPrimaryPress={() => run(print)}
      primaryDisabled={!selected || isRunning}
      onSecondaryPress={handleClose}
    >
      <PaymentsSearch
        {...choice}
        isRowDisabled={(payment) => !printerOf(payment)}
        isLoading={isRunning}
        error={error}
      />
    </ConfirmModal>
  );
}
