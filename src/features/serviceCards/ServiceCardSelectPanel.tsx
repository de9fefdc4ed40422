/*
 * Lets the user set a number of visits and pick the service card they are taken from. Both values
 * belong to the parent: the panel reports changes through `onRepeats` and `onSelect` and shows
 * what comes back. A press on a card first goes through `tellValidity`, which explains a refusal
 * in a toast, and only a usable card is passed on. Without cards the counter disappears and the
 * heading says that there are none.
 */
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { NumberInput } from '@/components/inputs/NumberInput';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { showToaster } from '@/core/toaster/toaster';
import { ServiceCardUsageItem } from './ServiceCardUsageItem';
import type { DatedServiceCard } from './types';

/**
 * The plus button stops here. It is also the largest number that fits into the `LONGEST` digits of
 * the input, so change the two together.
 */
const MOST = 9999;
const LONGEST = 4;

interface ServiceCardSelectPanelProps {
  cards: readonly DatedServiceCard[];
  selectedCardId: number | null;
  /** How many visits, as text. */
  repeats: string;
  /**
   * While true, the counter is locked and presses on cards are ignored.
   */
  isPending: boolean;
  onSelect: (card: DatedServiceCard) => void;
  onRepeats: (repeats: string) => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  panel: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  count: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  number: { width: 120 },
}));

/** Says what is against a card, if anything is; true when it can be used. */
function tellValidity({ validity, resourceLimits }: DatedServiceCard): boolean {
  const refusal = { type: 'danger' } as const;
  switch (validity) {
    case 'validNow':
      return true;
    // A card that is not valid yet can still be chosen; the toast is only a warning.
    case 'validInFuture':
      showToaster('labels.serviceCards.cardValidityWillBeChanged', { type: 'warning' });
      return true;
    case 'spNotApplicable':
      showToaster('labels.serviceCards.spNotApplicable', refusal);
      return false;
    case 'validInPast':
      showToaster('labels.serviceCards.cardExpired', refusal);
      return false;
    case 'limitGroupNotValid': {
      // Only the first limit is looked at. If it is missing or has no name, the general message is
      // shown instead of the named one.
      const groupName = resourceLimits?.[0]?.limitGroupName;
      if (groupName) {
        showToaster('labels.serviceCards.limitGroupNotValidNamed', { ...refusal, i18nOptions: { groupName } });
      } else showToaster('labels.serviceCards.limitGroupNotValid', refusal);
      return false;
    }
  }
}

/** Which of the client's cards is used, and for how many visits. */
export function ServiceCardSelectPanel(props: ServiceCardSelectPanelProps) {
  const { cards, selectedCardId, repeats, isPending, onSelect, onRepeats } = props;
  const styles = useStyles();
  // An emptied input counts as 0: minus is then disabled, and plus leads to "1".
  const count = Number(repeats);
  const select = (card: DatedServiceCard): void => {
    // `isPending` is tested first, so a press during a registration does not even raise a toast.
    if (!isPending && tellValidity(card)) onSelect(card);
  };
  return (
    <div className={styles.panel}>
      {cards.length > 0 && (
        <>
          <TranslatedText value="labels.serviceCards.repeatCount" as="h3" fontWeight={600} />
          <div className={styles.count}>
            <RoundIconButton
              icon="remove"
              translateLabel={false}
              label="-1"
              disabled={isPending || count <= 0}
              onPress={() => onRepeats(`${count - 1}`)}
            />
            <NumberInput
              label="labels.quantity"
              value={repeats}
              onTextChange={(_property, typed) => onRepeats(typed)}
              allowDecimal={false}
              allowNegative={false}
              maxLength={LONGEST}
              disabled={isPending}
              style={styles.number}
              testID="visitCount"
            />
            <RoundIconButton
              icon="add"
              translateLabel={false}
              label="+1"
              disabled={isPending || count >= MOST}
              onPress={() => onRepeats(`${count + 1}`)}
            />
          </div>
        </>
      )}
      <TranslatedText
        value={cards.length > 0 ? 'labels.serviceCards.serviceCards' : 'labels.serviceCards.noServiceCards'}
        as="h3"
        fontWeight={600}
      />
      <ServiceCardUsageItem cards={cards} selectedCardId={selectedCardId} onSelect={select} />
    </div>
  );
}
