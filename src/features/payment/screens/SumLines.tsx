/*
 * Renders the sums of the bill being paid as a description list, one name and value per line.
 * SumLines takes the invoice and its rows from usePaidBill and the sum settings from the store,
 * then has getInvoiceSums work out the totals and calculateVatBlocks split the VAT by rate. Each
 * result is turned into text before it goes to ReceiptLine, which only lays it out. Nothing is
 * kept between renders, so the lines follow the rows, the invoice and the settings.
 */
import { ThemedText } from '@/components/text/ThemedText';
import type { ThemeFontSize } from '@/components/theme/fonts';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText, sumWithCurrencyString } from '@/core/utils/money';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectSumSettings } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { calculateVatBlocks } from '@/features/printing/receipt/vatBlocks';
import { useTranslate } from '@/translations/useTranslate';
import { usePaidBill } from '../entry/paymentPage';

/**
 * The label grows into the room the value leaves, which pushes the values to the right edge. Its
 * dashed ::after line fills what the text doesn't need and never gets narrower than 16 pixels, so
 * a long label still keeps a bit of it.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  lines: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[10], margin: 0 },
  line: { display: 'flex', alignItems: 'baseline', gap: sizing.spacing[20] },
  /** Leads the eye to the value. */
  label: {
    display: 'flex',
    flex: 1,
    alignItems: 'baseline',
    gap: sizing.spacing[20],
    '&::after': { content: '""', flex: 1, minWidth: 16, borderBottom: `1px dashed ${colors.border.medium}` },
  },
  value: { margin: 0 },
}));

interface LineProps {
  label: string;
  value: string;
  size?: ThemeFontSize;
  /**
   * Changes the weight only; a line that must also be bigger has to pass its own size.
   */
  isHighlighted?: boolean;
}

/** A name on the left, its value on the right. */
export function ReceiptLine({ label, value, size = 'sm', isHighlighted = false }: LineProps) {
  const styles = useStyles();
  // Shared by name and value, so that both halves of a line keep the same size and weight.
  const look = { size, fontWeight: isHighlighted ? 600 : 400 };
  return (
    <div className={styles.line}>
      <ThemedText as="dt" {...look} style={styles.label}>
        {label}
      </ThemedText>
      <ThemedText as="dd" {...look} style={styles.value}>
        {value}
      </ThemedText>
    </div>
  );
}

/** What a service charge that is shown as a tax adds up to. */
const chargeOf = (rows: readonly InvoiceRow[], productId: number | undefined): number =>
  rows
    .filter((row) => row.productId === productId)
    .reduce((sum, { plannedPrice, quantity }) => sum + plannedPrice * quantity, 0);

/** VAT, local tax and rounding of the bill, and its total by the rows. */
export function SumLines({ size = 'sm' }: { size?: ThemeFontSize }) {
  const styles = useStyles();
  const translate = useTranslate();
  const { invoice, invoiceRows } = usePaidBill();
  const settings = useSelector(selectSumSettings);
  const sums = getInvoiceSums(invoiceRows, settings, invoice);
  // The service charge may be missing from the settings, hence the optional access below. When it
  // is shown as a tax, its line adds up price times quantity of its product's rows: 2 at 2.50 and
  // 1 at 1.00 make 6.00.
  const { serviceCharge, precision } = settings;
  // A rate such as "24 %" goes into its label as "24", and serves as the React key, so a rate may
  // come up only once among the blocks. The double negation before the local tax matters: a bare 0
  // would be rendered as text. Rounding is shown even at zero, and the total stays large whatever
  // size was asked for.
  return (
    <dl className={styles.lines}>
      <ReceiptLine size={size} label={translate('labels.invoice.watSum')} value={moneyText(sums.invoiceSumWat)} />
      {calculateVatBlocks(invoiceRows, precision).map(({ '{VATprecent}': rate, '{VATsum}': sum }) => (
        <ReceiptLine
          key={rate}
          size={size}
          label={translate('labels.invoice.vatPercentage', { percentage: rate.replace(' %', '') })}
          value={sumWithCurrencyString(sum)}
        />
      ))}
      {serviceCharge?.showAsTax && (
        <ReceiptLine
          size={size}
          label={translate('labels.invoice.serviceCharge', { sum: '' })}
          value={moneyText(chargeOf(invoiceRows, serviceCharge.productId))}
        />
      )}
      {!!sums.localTax && (
        <ReceiptLine size={size} label={translate('labels.invoice.localTax')} value={moneyText(sums.localTax)} />
      )}
      <ReceiptLine size={size} label={translate('labels.invoice.rounding')} value={moneyText(sums.invoiceRounding)} />
      <ReceiptLine size="lg" isHighlighted label={translate('labels.total')} value={moneyText(sums.invoiceSum)} />
    </dl>
  );
}
