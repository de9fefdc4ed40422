import { useEffect, useRef, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { CameraBarcodeScanner } from '@/features/devices/camera/CameraBarcodeScanner';
import { InvoiceRowLine } from '../rows/InvoiceRowLine';
import { useRowSurroundings } from '../rows/rowSurroundings';
import type { RowEntry } from '../rows/rules/rowEntries';
import { isGuestHeader } from '../rows/rules/rowEntries';
import { useInvoiceRowsWithHeaders } from '../rows/useInvoiceRowsWithHeaders';

interface ContinuousScanViewProps {
  onScan: (code: string) => void;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0, background: colors.backgroundColors.body },
  half: { display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0 },
  rows: { flex: 1, minHeight: 0, overflowY: 'auto' },
  none: { padding: sizing.spacing[60] },
  done: { alignSelf: 'center', margin: sizing.spacing[40] },
}));

/** What has come onto the bill since the camera was opened. */
function useAddedRows(): RowEntry[] {
  const entries = useInvoiceRowsWithHeaders(true).flatMap((entry) => (isGuestHeader(entry) ? [] : entry));
  const [before] = useState(() => new Set(entries.map(({ row }) => row.rowId)));
  return entries.filter(({ row }) => !before.has(row.rowId));
}

/** For a basket of goods: the camera stays open, and what it has read is listed below. */
export function ContinuousScanView({ onScan, onClose }: ContinuousScanViewProps) {
  const styles = useStyles();
  const shop = useRowSurroundings();
  const rows = useAddedRows();
  const list = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the newest row comes into sight
  useEffect(() => {
    list.current?.scrollTo({ top: list.current.scrollHeight, behavior: 'smooth' });
  }, [rows.length]);
  return (
    <div className={styles.view}>
      <div className={styles.half}>
        <CameraBarcodeScanner onScan={onScan} onClose={onClose} isAutoCloseNeeded={false} />
      </div>
      <div className={styles.half}>
        <div ref={list} className={styles.rows}>
          {rows.map((entry) => (
            <InvoiceRowLine key={entry.row.rowId} entry={entry} shop={shop} />
          ))}
          {rows.length === 0 && (
            <TranslatedText
              value="labels.camera.noScannedProducts"
              textAlign="center"
              accent="secondary"
              style={styles.none}
            />
          )}
        </div>
        <Button
          label="labels.camera.finishScan"
          leftIcon="check"
          disabled={rows.length === 0}
          style={styles.done}
          onPress={onClose}
        />
      </div>
    </div>
  );
}
