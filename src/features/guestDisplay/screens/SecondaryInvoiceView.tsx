/*
 * Draws the bill on the receipt: rows above, then a note on the client's card, then the sums. What
 * is owed comes from the payment rules, the discount from the rows it is given. The sums take a
 * different form once something has been paid.
 */
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { moneyText } from '@/core/utils/money';
import { roundMoney } from '@/core/utils/numbers';
import { getToPaySum, isPaidInFull } from '@/features/invoice/rules/payments';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { SecondaryInvoiceRow } from './SecondaryInvoiceRow';
import { usePrinted } from './usePrinted';

/**
 * Rows are pushed to the lower end and may not shrink, so when there are too many it is the first
 * ones that run out at the top, and the last stay next to the sums.
 */
const useStyles = makeThemedStyles(({ colors }) => ({
  view: { display: 'flex', flexDirection: 'column', height: '100%', padding: '0 16px' },
  rows: { display: 'flex', flex: 1, flexDirection: 'column', justifyContent: 'flex-end', minHeight: 0 },
  row: { flexShrink: 0 },
  capitals: { textTransform: 'uppercase' },
  sums: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'flex-end',
    gap: 4,
    padding: '8px 0',
    borderTop: `1px solid ${colors.font.primary}`,
    borderBottom: `1px solid ${colors.border.light}`,
  },
  line: { display: 'flex', gap: 12 },
  toPay: { padding: '6px 16px', background: colors.font.primary },
}));

interface ViewProps {
  invoice: Invoice;
  rows: readonly InvoiceRow[];
  fontSize: number;
  isBold: boolean;
}

/** Rounding to coins settles a bill too: who has paid owes nothing. */
const restOf = (invoice: Invoice): number => (isPaidInFull(invoice) ? 0 : getToPaySum(invoice));

/**
 * The sign is turned: wins of 1.5 and 0.5 are shown as -2. Rows without discounts, and discounts
 * without a win, count as 0.
 */
const discountOf = (rows: readonly InvoiceRow[]): number =>
  roundMoney(
    -rows.flatMap(({ discounts }) => discounts ?? []).reduce((sum, { discountWin }) => sum + (discountWin ?? 0), 0),
  );

/**
 * Passes no precision to moneyText, unlike the sums in the rows, which follow salePricePrecision.
 */
function SumLine({ label, sum, fontSize }: { label: string; sum: number; fontSize: number }) {
  const styles = useStyles();
  return (
    <div className={styles.line}>
      <ThemedText size={fontSize - 2} fontWeight={700} style={styles.capitals}>
        {label}
      </ThemedText>
      <ThemedText size={fontSize - 2} fontWeight={700}>
        {moneyText(sum)}
      </ThemedText>
    </div>
  );
}

export function SecondaryInvoiceView({ invoice, rows, fontSize, isBold }: ViewProps) {
  const styles = useStyles();
  const printed = usePrinted();
  // Without discounts the negated sum is -0, which the check against 0 below also takes for zero,
  // so no line appears.
  const discount = discountOf(rows);
  // The client's name is only tested, never printed: the guest reads that a card is registered,
  // not whose. With paid at 0 or unset, one box labelled as the total is enough. With an
  // invoiceSum of 20 and 5 paid, lines for 20 and 5 come first and the box is labelled as what is
  // left to pay; it shows 0 as soon as isPaidInFull holds.
  const { paid, invoiceSum, clientName } = invoice;
  return (
    <div className={styles.view}>
      <div className={styles.rows}>
        {rows.map((row) => (
          <div key={row.rowId} className={styles.row}>
            <SecondaryInvoiceRow row={row} fontSize={fontSize} isBold={isBold} />
          </div>
        ))}
      </div>
      {clientName && (
        <ThemedText size={fontSize} style={styles.capitals}>
          {printed('labels.clients.clientCardRegistered')}
        </ThemedText>
      )}
      <div className={styles.sums}>
        {discount !== 0 && <SumLine label={printed('labels.discounts.discount')} sum={discount} fontSize={fontSize} />}
        {!!paid && (
          <>
            <SumLine label={printed('labels.payment.total')} sum={invoiceSum} fontSize={fontSize} />
            <SumLine label={printed('labels.payment.paid')} sum={paid} fontSize={fontSize} />
          </>
        )}
        <div className={styles.toPay} data-testid="guestToPay">
          <ThemedText size={fontSize - 2} fontWeight={700} accent="#fff" textAlign="right" style={styles.capitals}>
            {printed(paid ? 'labels.payment.toPay' : 'labels.payment.total')}
          </ThemedText>
          <ThemedText size={fontSize + 6} fontWeight={700} accent="#fff" textAlign="right">
            {moneyText(restOf(invoice))}
          </ThemedText>
        </div>
      </div>
    </div>
  );
}
