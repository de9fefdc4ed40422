/*
 * Draws one found client as a pressable row with icon, name, number, contact and birthday.
 * Companies and people keep these facts in different fields, so the row first settles which of the
 * two it has and picks the fields from that. The right to see personal data decides whether
 * contact and birthday appear, and the device or the caller decides whether the facts are stacked
 * or set in columns. A press hands the whole client to the caller; the row keeps no state of its
 * own.
 */
import dayjs from 'dayjs';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { fullName } from '@/features/clients/rules/client';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import type { FoundClient } from './searchClients';
import { isCompany } from './searchClients';

/**
 * The zero minWidth lets the flex children shrink below the width of their text; without it a long
 * name or mail could push the chevron out of the row.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isNarrow: boolean) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.sm,
    width: '100%',
    minHeight: 56,
    padding: `${sizing.spacing[20]}px ${sizing.spacing[30]}px`,
    background: colors.selection.background,
    textAlign: 'left',
    '&:focus-visible': { outlineOffset: -3 },
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
  selected: { borderColor: colors.selection.selectedBorder, background: colors.selection.selectedBackground },
  facts: {
    display: 'flex',
    flexDirection: isNarrow ? 'column' : 'row',
    flex: 1,
    gap: isNarrow ? 0 : sizing.spacing[30],
    minWidth: 0,
  },
  name: { display: 'flex', flexDirection: 'column', flex: 3, minWidth: 0 },
  contact: { display: 'flex', flexDirection: 'column', flex: 3, justifyContent: 'center', minWidth: 0 },
  birthday: { display: 'flex', flex: 1, alignItems: 'center', minWidth: isNarrow ? 0 : 90 },
}));

/** A day and month: the year is nobody's business at the counter. */
const birthdayOf = (birthDate: string | null | undefined): string => {
  // dayjs reads undefined as the current moment, so a missing date would show as today. The text
  // 'none' gives an invalid date instead, and with it an empty string; '1990-03-07' gives "07.03".
  const day = dayjs(birthDate ?? 'none');
  return day.isValid() ? day.format('DD.MM') : '';
};

interface ClientSearchResultRowProps {
  client: FoundClient;
  onSelect: (client: FoundClient) => void;
  isSelected?: boolean;
  /** Within a dialog, where there is no room for columns. */
  isNarrow?: boolean;
}

/**
 * React draws an empty string as nothing, so callers can pass '' for a missing fact.
 */
function Small({ text }: { text: string }) {
  return (
    text && (
      <ThemedText size="sm" accent="secondary" numberOfLines={1}>
        {text}
      </ThemedText>
    )
  );
}

/** Somebody who was found; a press takes them. */
export function ClientSearchResultRow({ client, onSelect, isSelected, isNarrow = false }: ClientSearchResultRowProps) {
  // A mobile device stacks the facts as isNarrow does, but only isNarrow swaps a company's phone
  // and mail for its address.
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile || isNarrow);
  const maySeeAll = useSelector(selectMaySeePersonalData);
  const isOnline = useSelector((state) => state.offline.online);
  const isFirm = isCompany(client);
  // If this is empty, the bold line falls back to the number, and to a dash when that is missing
  // too.
  const name = isFirm ? (client.transferClientName ?? '') : fullName(client);
  const number = isFirm ? client.transferClientBusinessCode : client.card;
  // Where only companies are listed, the address tells two of one name apart.
  const contact = isFirm && isNarrow ? [client.address] : [client.phone, client.mail];
  // In the wide layout an empty birthday still gets its cell, so the columns line up from row to
  // row; when stacked, the cell is dropped.
  const birthday = isFirm || !maySeeAll ? '' : birthdayOf(client.birthDate);
  return (
    <Pressable
      aria-pressed={isSelected}
      disabled={!isOnline}
      style={cx(styles.row, isSelected && styles.selected)}
      onPress={() => onSelect(client)}
      testID="found-client"
    >
      <Icon name={isFirm ? 'business-outline' : 'account-outline'} />
      <span className={styles.facts}>
        <span className={styles.name}>
          <ThemedText fontWeight={600}>{name || number || '–'}</ThemedText>
          <Small text={number ? `# ${number}` : ''} />
        </span>
        {maySeeAll && (
          <span className={styles.contact}>{contact.map((text) => text && <Small key={text} text={text} />)}</span>
        )}
        {(birthday || !(isMobile || isNarrow)) && (
          <span className={styles.birthday}>
            <Small text={birthday} />
          </span>
        )}
      </span>
      <Icon name="chevron-right" />
    </Pressable>
  );
}
