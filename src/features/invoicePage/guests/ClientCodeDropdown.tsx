import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import { useInvoicePageContext } from '../pageContext';
import { ChoiceStrip } from './ChoiceStrip';
import { guestsUpTo, useGuestsInUse } from './useGuests';

interface ClientCodeDropdownProps {
  hideAddNewClientButton?: boolean;
  /** Where there is no room for a row of guests. */
  showAsDropdown?: boolean;
  style?: string;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20], minWidth: 0 },
  guests: { flex: 1 },
}));

interface GuestChoice {
  guests: readonly number[];
  selected: number;
  choose: (guest: number) => void;
}

function GuestMenu({ guests, selected, choose }: GuestChoice) {
  const translate = useTranslate();
  const [isOpen, setOpen] = useState(false);
  const newGuest = { label: translate('labels.newClient'), value: guests.length + 1, icon: 'add' } as const;
  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      value={selected}
      options={[...guests.map((guest) => ({ label: String(guest), value: guest })), newGuest]}
      handleSelect={(guest) => {
        setOpen(false);
        choose(guest);
      }}
      anchor={
        <Button
          type="secondary"
          size="medium"
          leftIcon="person"
          rightIcon={isOpen ? 'expand-less' : 'expand-more'}
          label={String(selected)}
          translateLabel={false}
          aria-label={translate('labels.numbered.guest', { number: selected })}
          onPress={() => setOpen(true)}
          testID="guest-menu"
        />
      }
    />
  );
}

/** Which guest at the table the next products are for. */
export function ClientCodeDropdown({ hideAddNewClientButton, showAsDropdown, style }: ClientCodeDropdownProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { selected, choose } = useInvoicePageContext((page) => ({
    selected: page.selectedClient,
    choose: page.setSelectedClient,
  }));
  const guests = guestsUpTo(...useGuestsInUse(), selected);
  if (showAsDropdown) return <GuestMenu guests={guests} selected={selected} choose={choose} />;
  return (
    <div className={cx(styles.row, style)}>
      <ChoiceStrip
        icon="person"
        label={translate('labels.client')}
        choices={guests.map((guest) => ({ value: guest, label: String(guest), testID: `guest-${guest}` }))}
        selected={selected}
        onChoose={choose}
        style={styles.guests}
      />
      {!hideAddNewClientButton && (
        <RoundIconButton
          icon="account-plus-outline"
          size="small"
          label="labels.newClient"
          onPress={() => choose(guests.length + 1)}
          testID="new-guest"
        />
      )}
    </div>
  );
}
