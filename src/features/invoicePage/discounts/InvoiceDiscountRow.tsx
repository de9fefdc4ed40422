/*
 * Breaks the price of one row down into unit price, full price, what each discount takes off, and
 * total. `getRowSums` supplies the full and the final sum, while the discount lines come straight
 * from the row. A discount that was given by hand also gets a button that dispatches its removal,
 * if the caller allows it.
 */
import type { ReactNode } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { takeRowDiscountOff } from '@/features/billing/operations/manualDiscounts';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';
import { DiscountName } from './DiscountName';

interface InvoiceDiscountRowProps {
  /**
   * A row without `discounts` simply has no lines between the full price and the total.
   */
  row: InvoiceRow;
  /**
   * Goes to `getRowSums` as well as to `moneyText`, so the sums and the way they are written
   * follow the same setting.
   */
  precision: number;
  /** The discount that was given by hand can be taken off again. */
  mayTakeOff: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  sums: {
    display: 'flex',
    flexDirection: 'column',
    borderRadius: sizing.borderRadius.md,
    padding: `${sizing.spacing[25]}px ${sizing.spacing[40]}px`,
    background: colors.backgroundColors.lighter,
  },
  line: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20], minHeight: 36 },
  name: { flex: 1, minWidth: 0 },
}));

/**
 * One label with its amount. The sum arrives as finished text, so sign and precision are settled
 * by the caller.
 */
function Line({ label, sum, isTotal = false }: { label: PlainTranslationKey; sum: string; isTotal?: boolean }) {
  const styles = useStyles();
  // `as const` keeps the literal types that the text props ask for. An ordinary line spreads an
  // empty object and so keeps the defaults of the text components.
  const look = isTotal ? ({ size: 'lg', fontWeight: 700 } as const) : {};
  return (
    <div className={styles.line}>
      <TranslatedText value={label} {...look} style={styles.name} />
      <ThemedText {...look}>{sum}</ThemedText>
    </div>
  );
}

/** How the price of a row comes about. */
export function InvoiceDiscountRow({ row, precision, mayTakeOff }: InvoiceDiscountRowProps): ReactNode {
  const styles = useStyles();
  // The removal is dispatched with the row and no discount id, so it leans on a row having at most
  // one discount given by hand.
  const dispatch = useDispatch();
  // The total isn't added up from the lines drawn here. A `discountWin` of 1.50 is passed on as
  // -1.50 for display only and has no part in `finalSum`.
  const { plannedSum, finalSum } = getRowSums(row, precision);
  return (
    <section className={styles.sums}>
      <Line label="labels.unitPrice" sum={moneyText(row.plannedPrice, precision)} />
      <Line label="labels.fullPrice" sum={moneyText(plannedSum, precision)} />
      {row.discounts?.map(({ discountId, discountWin }) => (
        <div key={discountId} className={styles.line}>
          <DiscountName discountId={discountId} style={styles.name} />
          {mayTakeOff && row.manualDiscounts?.includes(discountId) && (
            <RoundIconButton
              type="flat"
              size="small"
              icon="delete-outline"
              label="labels.button.delete"
              onPress={() => dispatch(takeRowDiscountOff(row))}
              testID="removeRowDiscount"
            />
          )}
          <ThemedText>{moneyText(-discountWin, precision)}</ThemedText>
        </div>
      ))}
      <Line label="labels.total" sum={moneyText(finalSum, precision)} isTotal />
    </section>
  );
}
