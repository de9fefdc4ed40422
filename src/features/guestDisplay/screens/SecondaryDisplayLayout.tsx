/*
 * Lays out the guest's display: advertisement at the right or over the whole, receipt at the left,
 * overlays on top. The bill is looked up in the store by number, and settings give the receipt's
 * place and font. Those set in pixels are multiplied by scale, while the receipt's width is a
 * percentage.
 */
import { useMemo } from 'react';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useSelector } from '@/core/store/hooks';
import { translateABGRToHex } from '@/core/utils/colors';
import { useSetting } from '@/features/config/useSetting';
import { sortRowsByAddedTimeAndMasterRow } from '@/features/invoice/rules/rows';
import { Advertisement } from './Advertisement';
import { EveryPayQrOverlay, PosPauseOverlay } from './overlays';
import { ReceiptPaper } from './ReceiptPaper';
import { SecondaryInvoiceView } from './SecondaryInvoiceView';

const useStyles = makeThemedStyles({
  display: { position: 'relative', display: 'flex', width: '100vw', height: '100vh', overflow: 'hidden' },
  advertisement: { position: 'absolute', top: 0, right: 0, bottom: 0 },
});

interface LayoutProps {
  invoiceNo: number | null;
  width: number;
  height: number;
  /** Of sizes that are set in the screen's own pixels. */
  scale: number;
}

/** In percent of the display. */
const receiptWidth = (set: number): number => (set < 0 || set > 100 ? 50 : set);

/**
 * Gives null for no number, an unknown bill or one without rows, so an empty bill leaves the
 * display to the advertisement.
 */
function useBill(invoiceNo: number | null) {
  const invoice = useSelector((state) => (invoiceNo === null ? undefined : state.invoices.headers.get(invoiceNo)));
  const rows = useSelector((state) => (invoiceNo === null ? undefined : state.invoiceRows.list.get(invoiceNo)));
  const sorted = useMemo(() => sortRowsByAddedTimeAndMasterRow(rows, null, false), [rows]);
  return invoice && sorted.length > 0 ? { invoice, rows: sorted } : null;
}

export function SecondaryDisplayLayout({ invoiceNo, width, height, scale }: LayoutProps) {
  const styles = useStyles();
  const { palette } = useAppTheme();
  const bill = useBill(invoiceNo);
  // A setting of -1 or 120 falls back to 50, while 0 and 100 are kept.
  const percent = receiptWidth(useSetting('secMonReceiptWidth'));
  const left = Math.round(useSetting('secMonReceiptLeft') * scale);
  const top = Math.round(useSetting('secMonReceiptTop') * scale);
  const { size, isBold } = useSetting('secMonFont');
  // Also decides how many rows are drawn: with a height of 768 and a size of 24, the last 32.
  const fontSize = Math.round(size * scale);
  const isBehind = useSetting('secMonReceiptOnFlash');
  const colour = useSetting('secMonBackColor');
  // With the receipt lying over the advertisement, the latter keeps the full width even while a
  // bill is shown.
  const isWhole = !bill || isBehind;
  // What can't fit above the sums isn't drawn: no row is lower than its letters.
  const fitting = bill?.rows.slice(-Math.ceil(height / fontSize)) ?? [];
  // At a width of 1000, 40 percent and a left of 10, the advertisement takes 600 and the paper
  // 380, with a margin of 10 on either side. The 12 taken from top is the height of the teeth, so
  // the paper's body starts at top.
  return (
    <div className={styles.display} style={{ background: colour ? translateABGRToHex(colour) : palette.neutral100 }}>
      <div className={styles.advertisement} style={{ width: isWhole ? width : (width * (100 - percent)) / 100 }}>
        <Advertisement isWhole={isWhole} />
      </div>
      {bill && (
        <ReceiptPaper style={{ width: (percent / 100) * width - 2 * left, margin: `${top - 12}px ${left}px` }}>
          <SecondaryInvoiceView invoice={bill.invoice} rows={fitting} fontSize={fontSize} isBold={isBold} />
        </ReceiptPaper>
      )}
      <EveryPayQrOverlay width={width} height={height} />
      <PosPauseOverlay />
    </div>
  );
}
