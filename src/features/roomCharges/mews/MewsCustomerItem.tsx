/*
 * Draws one Mews guest as a row that can be selected, with small facts below the name.
 * `MewsCustomerItem` decides whether the row can be chosen, `Facts` picks what is known of the
 * guest, and `Fact` draws a single icon with its text. The rows hold no state: `isChosen` comes
 * from the parent, and a choice goes back through `onChoose`.
 */
import dayjs from 'dayjs';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useTranslate } from '@/translations/useTranslate';
import { getMewsCustomerName, isMewsCustomerChargeable, isPaymaster } from './rules';
import type { MewsGuest } from './types';

/**
 * Facts wrap onto further lines in a narrow list instead of being cut off.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  facts: { display: 'flex', flexWrap: 'wrap', columnGap: sizing.spacing[40] },
  fact: { display: 'inline-flex', alignItems: 'center', gap: sizing.spacing[10] },
}));

/**
 * The muted accent is for a fact that tells of something absent, such as a room not assigned.
 */
export function Fact({ icon, text, isMuted }: { icon: IconName; text: string; isMuted?: boolean }) {
  const styles = useStyles();
  return (
    <span className={styles.fact}>
      <Icon name={icon} size={14} />
      <ThemedText size="sm" accent={isMuted ? 'secondary' : 'primaryMuted'}>
        {text}
      </ThemedText>
    </span>
  );
}

interface MewsCustomerItemProps {
  guest: MewsGuest;
  isChosen: boolean;
  /**
   * Gets the whole guest and not just the id, so the parent needn't look it up.
   */
  onChoose: (guest: MewsGuest) => void;
  /** Not within the list of one room. */
  showsRoom?: boolean;
}

/**
 * Shows only what is known, so a guest without room, birthday or phone may have no facts at all.
 * The lack of a room is told only where `showsRoom` is set and the guest isn't a paymaster, who
 * has the briefcase instead.
 */
function Facts({ guest, showsRoom }: Pick<MewsCustomerItemProps, 'guest' | 'showsRoom'>) {
  const styles = useStyles();
  const translate = useTranslate();
  // `customer` may be missing; the empty object then leaves both values undefined, and their facts
  // are skipped.
  const { birthDate, phone } = guest.customer ?? {};
  const hasAccount = isPaymaster(guest);
  return (
    <span className={styles.facts}>
      {hasAccount && <Fact icon="briefcase-outline" text={translate('labels.mews.paymaster')} />}
      {showsRoom && guest.room && <Fact icon="bed" text={guest.room.name} />}
      {showsRoom && !guest.room && !hasAccount && (
        <Fact icon="bed" text={translate('labels.mews.noRoomAssigned')} isMuted />
      )}
      {birthDate && <Fact icon="cake-variant-outline" text={dayjs(birthDate).format('DD.MM.YYYY')} />}
      {phone && <Fact icon="phone-outline" text={phone} />}
    </span>
  );
}

/** Somebody who can be charged, with all by which two of one name are told apart. */
export function MewsCustomerItem({ guest, isChosen, onChoose, showsRoom }: MewsCustomerItemProps) {
  const { colors } = useAppTheme();
  // Somebody who can't be charged stays in the list, disabled and with a lock in the error colour,
  // so that a search for the name doesn't seem to have found nobody.
  const isChargeable = isMewsCustomerChargeable(guest);
  return (
    <SelectableListItem
      title={getMewsCustomerName(guest)}
      details={<Facts guest={guest} showsRoom={showsRoom} />}
      icon={isChargeable ? 'account-outline' : 'lock-outline'}
      iconColor={isChargeable ? undefined : colors.font.error}
      disabled={!isChargeable}
      selected={isChosen}
      onSelect={() => onChoose(guest)}
      testID={`mewsGuest-${guest.id}`}
    />
  );
}
