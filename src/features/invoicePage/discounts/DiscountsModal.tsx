/*
 * Shows what each discount takes off a bill, and offers the ones that can be given to the whole
 * bill by hand. `winsOf` adds up the rows, `Applied` draws the sums, and `choose` decides what a
 * press on an offered discount does: take it off, ask for its value or give it at once. Bill, rows
 * and discounts are read from the store, so changes arrive through the selectors. The only local
 * state is the discount whose value is being typed.
 */
import { useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { giveDiscount, takeDiscountOff } from '@/features/billing/operations/manualDiscounts';
import { isManualInvoiceDiscount, isTyped } from '@/features/discounts/rules/manual';
import { canGetDiscounts } from '@/features/discounts/rules/run';
import type { Discount } from '@/features/discounts/types';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { selectRights } from '@/features/waiter/selectors';
import { DiscountName } from './DiscountName';
import { DiscountValueModal } from './DiscountValueModal';
import { useGiving } from './useGiving';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  section: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], marginBottom: sizing.spacing[50] },
  applied: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    minHeight: 44,
    paddingInlineStart: sizing.spacing[40],
  },
  removable: {
    borderRadius: sizing.borderRadius.sm,
    background: colors.selection.selectedBackground,
  },
  name: { flex: 1, minWidth: 0 },
}));

/** What each discount takes off the whole bill. */
function winsOf(rows: readonly InvoiceRow[]): Map<number, number> {
  // A Map keeps the order in which the ids first turn up in the rows, and the sort in `Applied`
  // builds on that order.
  const wins = new Map<number, number>();
  for (const { discountId, discountWin } of rows.flatMap(({ discounts = [] }) => discounts)) {
    // Wins of 1.50 and 2.00 for discount 7 on two rows end up as one entry, 7 with 3.50.
    wins.set(discountId, (wins.get(discountId) ?? 0) + discountWin);
  }
  return wins;
}

interface AppliedProps {
  rows: readonly InvoiceRow[];
  /**
   * Ids of the discounts given by hand. These alone get the background and, with `onRemove`, the
   * button.
   */
  given: readonly number[];
  /** Without it none can be taken off. */
  onRemove?: (discountId: number) => void;
}

function Applied({ rows, given, onRemove }: AppliedProps) {
  const styles = useStyles();
  // Gives 1 for a discount given by hand and 0 for any other, so that two results can be
  // subtracted in the sort.
  const isByHand = ([discountId]: [number, number]) => Number(given.includes(discountId));
  // Discounts given by hand come last. The sort is stable, so ids 5, 7 and 9 with 7 given by hand
  // come out as 5, 9, 7.
  const wins = [...winsOf(rows)].sort((a, b) => isByHand(a) - isByHand(b));
  // The wins come from the rows, so a discount that was given but stands on no row isn't listed
  // here. It can still show as selected among the offered ones.
  if (wins.length === 0) return <TranslatedText value="labels.discounts.noneApplied" accent="secondary" />;
  return wins.map(([discountId, win]) => (
    <div key={discountId} className={cx(styles.applied, given.includes(discountId) && styles.removable)}>
      <DiscountName discountId={discountId} style={styles.name} />
      <ThemedText fontWeight={600}>{moneyText(win)}</ThemedText>
      {onRemove && given.includes(discountId) && (
        <RoundIconButton
          type="flat"
          icon="close-circle-outline"
          label="labels.button.delete"
          onPress={() => onRemove(discountId)}
          testID={`removeDiscount-${discountId}`}
        />
      )}
    </div>
  ));
}

interface DiscountsModalProps {
  invoiceNo: number;
  onClose: () => void;
}

/** The discounts of a whole bill. It is there while it is open. */
export function DiscountsModal({ invoiceNo, onClose }: DiscountsModalProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  // The discount that waits for its value; null keeps the value window closed.
  const [typed, type] = useState<Discount | null>(null);
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo));
  const rows = useSelector((state) => selectInvoiceRows(state, invoiceNo));
  const mayChangePrinted = useSelector((state) => !!selectRights(state).DiscountsAfterTempBill);
  const discounts = useSelector((state) => state.discounts.discounts);
  const giving = useGiving(invoice);
  // An invoice that isn't in the store counts as one with nothing given.
  const given = invoice?.manualDiscounts ?? [];
  // One row that can get discounts is enough to keep the choice open. The length check matters for
  // a bill without rows: `some` is false on an empty list, and the bill would count as fixed.
  const isFixed = rows.length > 0 && !rows.some((row) => canGetDiscounts(row, mayChangePrinted));
  // `giving` tells the rule who gives the discount and to whom, so the offer can change with the
  // user, the client or the codes on the bill.
  const offered = discounts.filter((discount) => isManualInvoiceDiscount(discount, giving));
  const remove = (discountId: number) => dispatch(takeDiscountOff(invoiceNo, discountId));
  // Being given is checked before being typed, so a second press on a typed discount takes it off
  // and doesn't ask for another value.
  const choose = (discount: Discount): void => {
    if (given.includes(discount.discountId)) remove(discount.discountId);
    else if (isTyped(discount)) type(discount);
    else dispatch(giveDiscount(invoiceNo, discount));
  };
  return (
    <ConfirmModal visible title="labels.discounts.title" alwaysShowClose onClose={onClose}>
      <section className={styles.section}>
        <TranslatedText as="h3" value="labels.discounts.applied" fontWeight={600} />
        <Applied rows={rows} given={given} onRemove={isFixed ? undefined : remove} />
      </section>
      <section className={styles.section}>
        <TranslatedText as="h3" value="labels.discounts.apply" fontWeight={600} />
        {isFixed && <TranslatedText textAlign="start" value="labels.discounts.rowsTakeNone" accent="secondary" />}
        {offered.length === 0 && <TranslatedText value="labels.discounts.noDiscountsAvailable" accent="secondary" />}
        {offered.map((discount) => (
          <SelectableListItem
            key={discount.discountId}
            title={discount.discountName}
            selected={given.includes(discount.discountId)}
            hideUnselectedMarker
            disabled={isFixed}
            onSelect={() => choose(discount)}
          />
        ))}
      </section>
      {typed && (
        <DiscountValueModal
          discount={typed}
          onSubmit={(value) => {
            // The window closes right after the dispatch, without waiting for what comes of it.
            dispatch(giveDiscount(invoiceNo, typed, value));
            type(null);
          }}
          onClose={() => type(null)}
        />
      )}
    </ConfirmModal>
  );
}
