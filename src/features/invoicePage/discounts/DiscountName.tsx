/*
 * Shows the name of a discount, looked up by its id in the store, in a text that takes its looks
 * from the other props. An id that isn't in the list gives the translated `unknown` label instead.
 */
import type { ThemedTextProps } from '@/components/text/ThemedText';
import { ThemedText } from '@/components/text/ThemedText';
import { useSelector } from '@/core/store/hooks';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';

interface DiscountNameProps extends Omit<ThemedTextProps, 'children'> {
  discountId: number;
  /** The back office may have dropped a discount that still stands on a bill. */
  unknown?: PlainTranslationKey;
}

export function DiscountName({
  discountId,
  unknown = 'labels.discounts.discountNotFoundTitle',
  ...text
}: DiscountNameProps) {
  const translate = useTranslate();
  // Selects just the name, a string, so changes to other discounts don't cause a render.
  const name = useSelector(
    ({ discounts }) => discounts.discounts.find((each) => each.discountId === discountId)?.discountName,
  );
  return <ThemedText {...text}>{name ?? translate(unknown)}</ThemedText>;
}
