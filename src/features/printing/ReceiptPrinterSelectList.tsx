/*
 * Shows the candidate printers in a dialog and hands the chosen one to onSelect. Picking a row
 * only changes the local choice; nothing is reported until the primary button is pressed.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import type { Device } from '@/features/devices/types';
import { ReceiptPrinterPicker } from './ReceiptPrinterPicker';
import { findIpReceiptCandidateByRowId } from './rules/printerChoice';

interface ReceiptPrinterSelectListProps {
  candidates: readonly Device[];
  /** Chosen when the list opens. */
  initialRowId: number | null;
  onSelect: (device: Device) => void;
  /**
   * Called for cancelling as well as closing. The dialog is always visible while mounted, so the
   * parent has to remove it, also after onSelect.
   */
  onClose: () => void;
}

/** Asks on which of the shop's receipt printers a receipt is to come out. */
export function ReceiptPrinterSelectList({
  candidates,
  initialRowId,
  onSelect,
  onClose,
}: ReceiptPrinterSelectListProps) {
  // The initial row is read on the first render only; a later change of the prop has no effect.
  const [rowId, setRowId] = useState(initialRowId);
  // Looked up again on each render, so if the lookup finds no candidate, printing is disabled.
  const chosen = findIpReceiptCandidateByRowId(candidates, rowId);
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.posActions.receiptPrinterSelect"
      primaryButtonLabel="labels.posActions.printReceipt"
      primaryDisabled={!chosen}
      onPrimaryPress={() => chosen && onSelect(chosen)}
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <ReceiptPrinterPicker printers={candidates} rowId={rowId} choose={setRowId} />
    </ConfirmModal>
  );
}
