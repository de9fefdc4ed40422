/*
 * Joins a field button and a menu into one select. The caller owns the value; the component keeps
 * just the width measured at the press, which also says whether the menu is open. A pick closes
 * the menu and goes on to the caller, and the field changes once a new value comes back.
 */
import type { ComponentProps } from 'react';
import { useState } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { DropdownMenu } from '../menus/DropdownMenu';
import { FieldButton } from './FieldButton';

type MenuProps<V extends string | number> = ComponentProps<typeof DropdownMenu<V>>;

type DropdownSelectProps<V extends string | number> = Omit<
  MenuProps<V>,
  'visible' | 'onDismiss' | 'anchor' | 'options' | 'translateOptions'
> &
  Pick<MenuProps<V>, 'options' | 'translateOptions'> & {
    disabled?: boolean;
    /** What the field takes beside its value: its label, its style, an icon. */
    textInputProps?: Partial<ComponentProps<typeof FieldButton>>;
    testID?: string;
  };

/** A field whose value is picked from a menu. */
export function DropdownSelect<V extends string | number>({
  value,
  handleSelect,
  disabled = false,
  textInputProps,
  width,
  testID,
  ...menu
}: DropdownSelectProps<V>) {
  const translate = useTranslate();
  // Zero means closed. A press stores the width of the div around the button, say 320, so that the
  // menu opens as wide as its field unless width is given.
  const [fieldWidth, setFieldWidth] = useState(0);
  const isOpen = fieldWidth > 0;
  // A value that no option has gives an empty text, which the field shows as not filled.
  const chosen = menu.options.find((option) => option.value === value)?.label ?? '';
  // textInputProps are spread after the defaults and before value and onPress: they may replace
  // the icon or disabled, but not what the field shows or does.
  return (
    <DropdownMenu<V>
      {...(menu as MenuProps<V>)}
      value={value}
      width={width ?? fieldWidth}
      visible={isOpen}
      onDismiss={() => setFieldWidth(0)}
      handleSelect={(picked) => {
        setFieldWidth(0);
        handleSelect(picked);
      }}
      anchor={
        <div style={{ width }}>
          <FieldButton
            aria-haspopup="menu"
            aria-expanded={isOpen}
            disabled={disabled}
            rightIcon={isOpen ? 'chevron-up' : 'chevron-down'}
            testID={testID}
            {...(textInputProps as object)}
            value={menu.translateOptions && chosen ? translate(chosen as PlainTranslationKey) : chosen}
            onPress={({ currentTarget }) => setFieldWidth(currentTarget.parentElement?.offsetWidth ?? 1)}
          />
        </div>
      }
    />
  );
}
