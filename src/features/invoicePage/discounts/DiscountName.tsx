import type { ThemedTextProps } from '@/components/text/ThemedText';
import { ThemedText } from '@/components/text/ThemedText';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';

/** The back office may have dropped a discount that still stands on a bill. */
export function DiscountName({ discountId, ...text }: { discountId: number } & Omit<ThemedTextProps, 'children'>) {
  const translate = useTranslate();
  const name = useSelector(
    ({ discounts }) => discounts.discounts.find((each) => each.discountId === discountId)?.discountName,
  );
  return <ThemedText {...text}>{name ?? translate('labels.discounts.discountNotFoundTitle')}</ThemedText>;
}
