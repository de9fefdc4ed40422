/*
 * Lists service cards with their product, the uses left and the period of validity. The same list
 * serves for choosing and for mere viewing: `onSelect` decides which. The choice itself is kept by
 * the caller and comes back as `selectedCardId`.
 */
import dayjs from 'dayjs';
import { Icon } from '@/components/icons/Icon';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_FORMAT } from '@/core/constants/formats';
import { useTranslate } from '@/translations/useTranslate';
import type { DatedServiceCard, ServiceCard } from './types';

interface ServiceCardUsageItemProps {
  cards: readonly DatedServiceCard[];
  selectedCardId?: number | null;
  /** Without it they are only looked at. */
  onSelect?: (card: DatedServiceCard) => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[10] },
  end: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  left: { textAlign: 'right' },
}));

/**
 * An absent day must give an empty text here, because `dayjs(undefined)` would format today's
 * date.
 */
const dayText = (day: string | null | undefined): string => (day ? dayjs(day).format(DATE_FORMAT) : '');

/**
 * With only one end known the dash stays and the other side is blank, so a card with just a start
 * reads as the date followed by " - ". With neither there is no text at all.
 */
const periodText = ({ timeCardStart, timeCardEnd }: ServiceCard): string =>
  timeCardStart || timeCardEnd ? `${dayText(timeCardStart)} - ${dayText(timeCardEnd)}` : '';

/** A client's service cards, with what is left on each. */
export function ServiceCardUsageItem({ cards, selectedCardId, onSelect }: ServiceCardUsageItemProps) {
  const styles = useStyles();
  const translate = useTranslate();
  return (
    <div className={styles.list}>
      {cards.map((card) => {
        const { cardId, productName, targetProductName, repeats } = card;
        // Null and undefined both mean a card without a limit. The loose comparison leaves 0 out,
        // so a used-up card shows 0 remaining instead of unlimited.
        const left =
          repeats == null
            ? translate('labels.serviceCards.unlimitedUsages')
            : translate('labels.serviceCards.usagesRemaining', { times: repeats });
        // Without `onSelect` the item takes no interaction and the circle that marks a choice is
        // left out, so the list doesn't look selectable.
        return (
          <SelectableListItem
            key={cardId}
            title={productName}
            subtitle={targetProductName}
            selected={cardId === selectedCardId}
            onSelect={() => onSelect?.(card)}
            disableInteractions={!onSelect}
            customRightIconRenderer={(isSelected) => (
              <span className={styles.end}>
                <span className={styles.left}>
                  <ThemedText>{left}</ThemedText>
                  <ThemedText size="sm" accent="secondary">
                    {periodText(card)}
                  </ThemedText>
                </span>
                {onSelect && <Icon name={isSelected ? 'check-circle' : 'checkbox-blank-circle-outline'} />}
              </span>
            )}
          />
        );
      })}
    </div>
  );
}
