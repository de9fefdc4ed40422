import { TextInput } from '@/components/inputs/TextInput';
import { useSelector } from '@/core/store/hooks';
import type { FoundClient } from './searchClients';
import type { ShownSearch } from './useClientCardSearch';

interface ClientSearchFieldProps<Found> {
  search: ShownSearch<Found>;
  style?: string;
  /** Not where something else is in hand, such as the camera. */
  autoFocus?: boolean;
}

/** Where the client's name, phone or card is typed. */
export function ClientSearchField<Found extends FoundClient>({
  search: { text, type },
  style,
  autoFocus = true,
}: ClientSearchFieldProps<Found>) {
  const isOnline = useSelector((state) => state.offline.online);
  return (
    <TextInput
      label="labels.search"
      value={text}
      onTextChange={(_property, typed) => type(typed)}
      disabled={!isOnline}
      autoFocus={autoFocus}
      leftIcon="search"
      rightIcon={text ? 'close' : undefined}
      rightIconPress={() => type('')}
      returnKeyType="search"
      style={style}
      testID="client-search"
    />
  );
}
