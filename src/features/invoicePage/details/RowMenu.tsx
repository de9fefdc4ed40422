import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import type { IconName } from '@/components/icons/glyphs';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import type { MenuOption } from '@/components/menus/MenuItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

interface RowMenuProps {
  icon: IconName;
  /** What the row has now. */
  label: string;
  value: number;
  options: readonly MenuOption<number>[];
  /** Isn't asked for the value that the row has already. */
  onChange: (value: number) => void;
  testID: string;
}

/** Its name is read in full as long as there is a line for it. */
const useStyles = makeThemedStyles({ menu: { flex: '1 1 auto' } });

/** Gives a row another guest or another course. */
export function RowMenu({ icon, label, value, options, onChange, testID }: RowMenuProps) {
  const styles = useStyles();
  const [isOpen, setOpen] = useState(false);
  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      options={options}
      value={value}
      handleSelect={(chosen) => {
        setOpen(false);
        if (chosen !== value) onChange(chosen);
      }}
      anchor={
        <Button
          type="secondary"
          size="medium"
          leftIcon={icon}
          rightIcon={isOpen ? 'expand-less' : 'expand-more'}
          label={label}
          translateLabel={false}
          maxWidth
          style={styles.menu}
          onPress={() => setOpen(true)}
          testID={testID}
        />
      }
    />
  );
}
