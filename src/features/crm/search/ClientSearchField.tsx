import { useEffect, useRef } from 'react';
import type { TextBoxElement } from '@/components/inputs/TextBox';
import { TextInput } from '@/components/inputs/TextInput';
import { useSelector } from '@/core/store/hooks';
import { withoutShift } from '@/features/devices/readers/keys';
import { useMagnetCardReader } from '@/features/devices/readers/useMagnetCardReader';
import type { PlainTranslationKey } from '@/translations/key';
import type { ShownSearch } from './useClientCardSearch';

interface ClientSearchFieldProps<Found> {
  search: ShownSearch<Found>;
  style?: string;
  /** Not where something else is in hand, such as the camera. */
  autoFocus?: boolean;
  label?: PlainTranslationKey;
}

/** Where the client's name, phone or card is typed. */
export function ClientSearchField<Found>({
  search: { text, type },
  style,
  autoFocus = true,
  label = 'labels.search',
}: ClientSearchFieldProps<Found>) {
  const isOnline = useSelector((state) => state.offline.online);
  const field = useRef<TextBoxElement>(null);
  useMagnetCardReader(type, true);
  // Without a line nothing can be typed; once it is back the field is what the waiter wants.
  useEffect(() => {
    if (autoFocus && isOnline) field.current?.focus();
  }, [autoFocus, isOnline]);
  return (
    <TextInput
      ref={field}
      label={label}
      value={withoutShift(text)}
      onTextChange={(_property, typed) => type(typed)}
      disabled={!isOnline}
      leftIcon="search"
      rightIcon={text ? 'close' : undefined}
      rightIconPress={() => type('')}
      returnKeyType="search"
      style={style}
      testID="client-search"
    />
  );
}
