/*
 * Shows two specimens of the dropdown menu: one of actions, and one of 10,000 entries that opens
 * at a chosen one. Both share a small owner that holds whether the menu is open and which value is
 * chosen, since the menu closes only when its owner says so.
 */
import { useState } from 'react';
import { Button } from '../buttons/Button';
import { Specimens } from '../gallery/Specimens';
import { DropdownMenu } from './DropdownMenu';
import type { MenuOption } from './MenuItem';

/**
 * Includes a disabled entry and a label too long for one line.
 */
const actions: MenuOption<string>[] = [
  { value: 'split', label: 'Split the bill', icon: 'call-split' },
  { value: 'void', label: 'Void the bill', icon: 'delete-outline', disabled: true },
  { value: 'mail', label: 'Send the receipt to an address that is longer than the menu is wide', icon: 'mail-outline' },
];
const tables = Array.from({ length: 10_000 }, (_, index) => ({ value: index + 1, label: `Table ${index + 1}` }));

function Menu<V extends string | number>({ name, ...menu }: { name: string; options: MenuOption<V>[]; chosen?: V }) {
  const [visible, setVisible] = useState(false);
  const [value, setValue] = useState(menu.chosen);
  return (
    <DropdownMenu
      visible={visible}
      onDismiss={() => setVisible(false)}
      anchor={
        <Button
          type="secondary"
          translateLabel={false}
          label={name}
          aria-haspopup="menu"
          onPress={() => setVisible(true)}
        />
      }
      options={menu.options}
      value={value}
      handleSelect={(picked) => {
        // Without a `chosen` at the start the value stays undefined, so the entries remain plain
        // actions.
        if (menu.chosen !== undefined) setValue(picked);
        setVisible(false);
      }}
    />
  );
}

export default function DropdownMenuGallery() {
  return (
    <Specimens name="Things to do, one of 10,000">
      <Menu name="More" options={actions} />
      <Menu name="Table" options={tables} chosen={5000} />
    </Specimens>
  );
}
