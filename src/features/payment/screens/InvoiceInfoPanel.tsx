/*
 * Draws the bill being paid as a paper receipt: a head with number, client and place, then the
 * rows, then the sums. The bill and its rows come from usePaidBill, while the client's name, the
 * dine mode and the service charge are read from the store. Only the rows scroll, so the head and
 * the sums stay in view.
 */
import { FadedScroll } from '@/components/lists/FadedScroll';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { invoiceClientText } from '@/features/clients/rules/invoiceClient';
import { getSideRows, sortRowsByAddedTimeAndMasterRow, withoutDependents } from '@/features/invoice/rules/rows';
import type { Invoice } from '@/features/invoice/types';
import { dineModeName } from '@/features/tables/dineModeName';
import { useTranslate } from '@/translations/useTranslate';
import { usePaidBill } from '../entry/paymentPage';
import { PaymentReceiptRow } from './PaymentReceiptRow';
import { ReceiptLine, SumLines } from './SumLines';

/**
 * The height of a tooth in pixels. Each is twice as wide, 24 to 12, because a right-angled tip of
 * that height is exactly that wide at its base; another ratio would leave gaps or cut the teeth
 * off.
 */
const TOOTH = 12;

const useStyles = makeThemedStyles(({ colors, sizing }) => {
  const paper = colors.backgroundColors.lighter;
  // The wedge of 90 degrees is centred on straight down for the top edge (135 to 225) and on
  // straight up for the bottom edge (-45 to 45), so the tips point away from the paper.
  const teeth = (side: 'top' | 'bottom') => ({
    content: '""',
    flexShrink: 0,
    height: TOOTH,
    background: `conic-gradient(from ${side === 'top' ? 135 : -45}deg at ${side === 'top' ? 'top' : 'bottom'}, ${paper} 90deg, transparent 0) 50% / ${2 * TOOTH}px 100%`,
  });
  // A flex item doesn't shrink below its content by default. The minHeight of 0 on paper and
  // content lets a long bill shrink to the room there is, so that the list scrolls.
  return {
    /** Torn off above and below, as a receipt is. */
    paper: {
      display: 'flex',
      flexDirection: 'column',
      minHeight: 0,
      '&::before': teeth('top'),
      '&::after': teeth('bottom'),
    },
    content: {
      display: 'flex',
      flexDirection: 'column',
      gap: sizing.spacing[30],
      minHeight: 0,
      padding: sizing.spacing[40],
      background: paper,
    },
    head: { margin: 0 },
    rows: { margin: 0, padding: 0, listStyle: 'none' },
    list: { minHeight: 60, borderBottom: `1px solid ${colors.border.medium}` },
  };
});

function Head({ invoice }: { invoice: Invoice }) {
  const styles = useStyles();
  const translate = useTranslate();
  const client = useSelector((state) => invoiceClientText(state.clientCards.selectedClient, invoice));
  const dineMode = useSelector((state) =>
    invoice.invoiceDineMode ? dineModeName(state, invoice.invoiceDineMode) : '',
  );
  // The table goes before the dine mode, which is shown only for a bill without a table.
  return (
    <dl className={styles.head}>
      <ReceiptLine label={translate('labels.webOrders.invoice')} value={`#${invoice.invoiceNo}`} />
      {client && <ReceiptLine label={translate('labels.invoice.clientName')} value={client} />}
      {invoice.tableId && <ReceiptLine label={translate('labels.table')} value={invoice.tableId} />}
      {!invoice.tableId && dineMode && <ReceiptLine label={translate('labels.dineMode')} value={dineMode} />}
    </dl>
  );
}

/** The bill as the guest will get it. */
export function InvoiceInfoPanel() {
  const styles = useStyles();
  const { invoice, invoiceRows } = usePaidBill();
  const serviceCharge = useSelector((state) => state.config.serviceCharge);
  // A service charge that is shown as a tax stands among the sums.
  const rows = withoutDependents(sortRowsByAddedTimeAndMasterRow(invoiceRows, serviceCharge, false));
  // Side rows are looked up in invoiceRows, as the dependents are already gone from rows.
  return (
    <div className={styles.paper}>
      <div className={styles.content}>
        <Head invoice={invoice} />
        <FadedScroll containerStyle={styles.list}>
          <ul className={styles.rows}>
            {rows.map((row) => (
              <PaymentReceiptRow key={row.rowId} row={row} subRows={getSideRows(row.rowId, invoiceRows)} />
            ))}
          </ul>
        </FadedScroll>
        <SumLines />
      </div>
    </div>
  );
}
