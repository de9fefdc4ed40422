/*
 * Reads the current language from the store and dispatches `setLanguage` when another one is
 * chosen. A phone gets a small button with a dropdown, other device types a segmented switch. Both
 * draw from the same option list and report through the same callback, so only the control
 * differs.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { SegmentedSwitch } from '@/components/controls/SegmentedSwitch';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { Language } from '@/translations/languages';
import { setLanguage } from '@/translations/setLanguage';

/**
 * The labels are fixed codes that bypass translation, so they read the same whichever language is
 * on.
 */
const OPTIONS: { label: string; value: Language }[] = [
  { label: 'EST', value: 'et' },
  { label: 'ENG', value: 'en' },
  { label: 'RUS', value: 'ru' },
  { label: 'LAV', value: 'lv' },
  { label: 'FIN', value: 'fi' },
  { label: 'ARA', value: 'ar' },
];

interface ChooserProps {
  language: Language;
  onChoose: (language: Language) => void;
}

function LanguageMenu({ language, onChoose }: ChooserProps) {
  const [isOpen, setOpen] = useState(false);
  // The open state lives here and not in the menu, so a choice has to close it explicitly.
  const choose = (chosen: Language): void => {
    setOpen(false);
    onChoose(chosen);
  };
  // A language that isn't among the options shows as ENG on the button; the store keeps its value.
  const current = OPTIONS.find(({ value }) => value === language)?.label ?? 'ENG';
  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      options={OPTIONS}
      value={language}
      handleSelect={choose}
      width={140}
      anchor={
        <Button
          label={current}
          translateLabel={false}
          type="secondary"
          size="small"
          uppercase
          rightIcon="keyboard-arrow-down"
          aria-haspopup="menu"
          aria-expanded={isOpen}
          onPress={() => setOpen(true)}
          testID="language"
        />
      }
    />
  );
}

/** Whoever sets the till up reads it in their own language from the first screen on. */
export function LanguageChooser() {
  const dispatch = useDispatch();
  const language = useSelector((state) => state.translations.currentLanguage);
  const choose = (chosen: Language): void => void dispatch(setLanguage(chosen));
  // Preventing the default of mouse down stops the browser from moving the focus to the pressed
  // option, while the click still arrives.
  return useDeviceType() === DeviceType.Mobile ? (
    <LanguageMenu language={language} onChoose={choose} />
  ) : (
    // biome-ignore lint/a11y/noStaticElementInteractions: the options are buttons; they only leave the focus where the code is typed
    <div onMouseDown={(event) => event.preventDefault()}>
      <SegmentedSwitch options={OPTIONS} value={language} handleChange={choose} />
    </div>
  );
}
