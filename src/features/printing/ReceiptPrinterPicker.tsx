/*
 * Lists printers as selectable rows. It keeps no choice of its own: the parent passes the chosen
 * row id in and gets the new one through choose, so a press shows only once the parent has updated
 * rowId.
 */
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { Device } from '@/features/devices/types';
import { printerName } from './rules/deviceTexts';

const useStyles = makeThemedStyles(({ sizing }) => ({
  printers: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

interface ReceiptPrinterPickerProps {
  printers: readonly Device[];
  /** The chosen one's row. */
  rowId: number | null | undefined;
  /**
   * Gets null when the pressed printer has no row id.
   */
  choose: (rowId: number | null) => void;
}

export function ReceiptPrinterPicker({ printers, rowId, choose }: ReceiptPrinterPickerProps) {
  const styles = useStyles();
  return (
    <div className={styles.printers}>
      {printers.map((printer) => (
        <SelectableListItem
          key={printer.rowId}
          icon="printer-outline"
          title={printerName(printer)}
          selected={printer.rowId === rowId}
          onSelect={() => choose(printer.rowId ?? null)}
        />
      ))}
    </div>
  );
}
