/*
 * Asks for the value of a discount and hands the number to `onSubmit`. `mostTyped` works out the
 * limit from the discount and the price, and that limit feeds both the title and the check. The
 * input stays text while it is typed and is read as a number on each render. Closing after a
 * submit is left to the parent.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { DiscountKind } from '@/core/constants/enums';
import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { moneyText } from '@/core/utils/money';
import { mostTyped } from '@/features/discounts/rules/manual';
import type { Discount } from '@/features/discounts/types';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';

interface DiscountValueModalProps {
  discount: Discount;
  /** Of one unit, where a new one is typed. */
  price?: number;
  /**
   * Gets a number above zero that is within the limit, if there is one.
   */
  onSubmit: (typed: number) => void;
  onClose: () => void;
}

/**
 * Kinds that aren't listed here get the label for a new price.
 */
const LABELS: Readonly<Record<number, PlainTranslationKey>> = {
  [DiscountKind.PERCENT_UP_TO]: 'labels.discounts.percentage',
  [DiscountKind.AMOUNT_UP_TO]: 'labels.discounts.amount',
};

function useTitle({ discountKind }: Discount, most: number | undefined): string {
  const translate = useTranslate();
  if (discountKind === DiscountKind.NEW_MANUAL_PRICE) {
    return translate('labels.discounts.editablePriceDiscountModal', { valueWithCurrency: moneyText(most) });
  }
  // Any kind left besides an amount gets the percentage title, with 0 where there is no limit.
  if (discountKind !== DiscountKind.AMOUNT_UP_TO) {
    return translate('labels.discounts.editablePercentageDiscountModal', { value: most ?? 0 });
  }
  // Only an amount comes this far, and without a limit it has a title that names no sum.
  if (most === undefined) return translate('labels.discounts.unlimitedDiscountModal');
  return translate('labels.discounts.amountUpToDiscountModal', { value: moneyText(most) });
}

/** How much a discount takes off. It is there while it is open. */
export function DiscountValueModal({ discount, price, onSubmit, onClose }: DiscountValueModalProps) {
  const [text, setText] = useState('');
  const most = mostTyped(discount, price);
  const title = useTitle(discount, most);
  // Empty text becomes 0 and text that is no number becomes NaN, and neither is above zero.
  const typed = Number(text);
  // Refused at the keys, 60 would become 6.
  const isTooMuch = most !== undefined && typed > most;
  // Written as a negation because NaN fails every comparison: `typed <= 0` would let it through.
  // With a limit of 50, 60 is wrong and marked as an error, an empty field is wrong but not
  // marked, and 50 passes.
  const isWrong = !(typed > 0) || isTooMuch;
  // Submitting from the field gets here without the primary button, so its being disabled isn't
  // enough and the check is made again.
  const confirm = (): void => {
    if (!isWrong) onSubmit(typed);
  };
  return (
    <ConfirmModal
      visible
      size="small"
      title={title}
      translateTitle={false}
      onClose={onClose}
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={confirm}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={isWrong}
    >
      <NumberInput
        label={LABELS[discount.discountKind] ?? 'labels.discounts.newPrice'}
        value={text}
        onTextChange={(_property, changed) => setText(changed)}
        allowNegative={false}
        error={isTooMuch}
        toFixedDecimal={DISCOUNT_DECIMALS}
        rightIcon={
          discount.discountKind === DiscountKind.PERCENT_UP_TO ? 'MaterialCommunityIcons/percent-outline' : undefined
        }
        autoFocus
        onSubmitEditing={confirm}
        testID="discountValue"
      />
    </ConfirmModal>
  );
}
