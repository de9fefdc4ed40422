/*
 * Offers the discounts that can be given by hand to one row and marks the one it has. A press
 * takes a given discount off, opens the value window for a typed one, or gives any other at once.
 * The choice is narrowed by the row's product, and the value window also gets the row's planned
 * price. The picker stays open after a choice, until `onClose` is called.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { giveRowDiscount, takeRowDiscountOff } from '@/features/billing/operations/manualDiscounts';
import { isManualRowDiscount, isTyped } from '@/features/discounts/rules/manual';
import { selectDiscountData } from '@/features/discounts/selectors';
import type { Discount } from '@/features/discounts/types';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { DiscountValueModal } from './DiscountValueModal';
import { useGiving } from './useGiving';

interface RowDiscountPickerProps {
  /**
   * Needed only to tell who gives the discount and to whom; the changes themselves are dispatched
   * with the row.
   */
  invoice: Invoice;
  /**
   * The marks are read from this prop, so they change when the parent passes an updated row.
   */
  row: InvoiceRow;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

/** The discount of one row, which has one at most. It is there while it is open. */
export function RowDiscountPicker({ invoice, row, onClose }: RowDiscountPickerProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  // Set while a value is being asked for, and null otherwise.
  const [typed, type] = useState<Discount | null>(null);
  const { discounts, productDiscounts } = useSelector(selectDiscountData);
  const giving = useGiving(invoice);
  const offered = discounts.filter((discount) =>
    isManualRowDiscount(discount, row.productId, productDiscounts, giving),
  );
  // A row without `manualDiscounts` gives undefined, which becomes false here.
  const isGiven = ({ discountId }: Discount): boolean => !!row.manualDiscounts?.includes(discountId);
  const choose = (discount: Discount): void => {
    // Must come first, or a typed discount that the row already has would ask for a value and
    // couldn't be taken off here. Choosing a different discount dispatches only the giving, so
    // dealing with the earlier one is left to `giveRowDiscount`.
    if (isGiven(discount)) dispatch(takeRowDiscountOff(row));
    else if (isTyped(discount)) type(discount);
    else dispatch(giveRowDiscount(row, discount));
  };
  return (
    <ConfirmModal visible title="labels.discounts.applyDiscount" alwaysShowClose onClose={onClose}>
      <div className={styles.list}>
        {offered.length === 0 && <TranslatedText value="labels.discounts.noDiscountsAvailable" accent="secondary" />}
        {offered.map((discount) => (
          <SelectableListItem
            key={discount.discountId}
            title={discount.discountName}
            selected={isGiven(discount)}
            hideUnselectedMarker
            onSelect={() => choose(discount)}
          />
        ))}
      </div>
      {typed && (
        <DiscountValueModal
          discount={typed}
          price={row.plannedPrice}
          onSubmit={(value) => {
            // The window is closed whatever becomes of the dispatch, as its result isn't awaited.
            dispatch(giveRowDiscount(row, typed, value));
            type(null);
          }}
          onClose={() => type(null)}
        />
      )}
    </ConfirmModal>
  );
}
