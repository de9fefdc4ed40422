import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { Device } from '@/features/devices/types';
import { printerName } from './rules/deviceTexts';
import { findIpReceiptCandidateByRowId } from './rules/printerChoice';

const useStyles = makeThemedStyles(({ sizing }) => ({
  printers: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

interface ReceiptPrinterSelectListProps {
  candidates: readonly Device[];
  /** Chosen when the list opens. */
  initialRowId: number | null;
  onSelect: (device: Device) => void;
  onClose: () => void;
}

/** Asks on which of the shop's receipt printers a receipt is to come out. */
export function ReceiptPrinterSelectList({
  candidates,
  initialRowId,
  onSelect,
  onClose,
}: ReceiptPrinterSelectListProps) {
  const styles = useStyles();
  const [rowId, setRowId] = useState(initialRowId);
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
      <div className={styles.printers}>
        {candidates.map((device) => (
          <SelectableListItem
            key={device.rowId}
            icon="printer-outline"
            title={printerName(device)}
            selected={device.rowId === rowId}
            onSelect={() => setRowId(device.rowId ?? null)}
          />
        ))}
      </div>
    </ConfirmModal>
  );
}
