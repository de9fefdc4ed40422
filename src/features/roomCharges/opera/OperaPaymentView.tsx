/*
 * Draws the Opera side of room charging: two search fields, a notice and the reservations found.
 * useOperaSearch holds the state, and its whole result is spread into Notice and Found, which
 * choose from it what to show. Typing changes a field in the hook, which searches by itself; a tap
 * sets the choice, and charge dispatches chargeOperaReservation and puts the texts of a failure
 * back into the hook.
 */
import { TextInput } from '@/components/inputs/TextInput';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { InfoNote } from '@/components/rows/InfoNote';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { usePaidBill } from '@/features/payment/entry/paymentPage';
import type { PlainTranslationKey } from '@/translations/key';
import { Waiting } from '../screens/Notes';
import { OfficeChargeFrame } from '../screens/OfficeChargeFrame';
import { chargeOperaReservation } from './charge';
import { useOperaSearch } from './useOperaSearch';

/** More aren't given: the one that is looked for may be missing. */
const FULL_PAGE = 5;

const useStyles = makeThemedStyles(({ sizing: { spacing } }) => ({
  search: { display: 'flex', flexDirection: 'column', gap: spacing[30] },
  found: { display: 'flex', flexDirection: 'column', gap: spacing[20], margin: 0, padding: 0, listStyle: 'none' },
}));

interface SearchFieldProps {
  label: PlainTranslationKey;
  value: string;
  onChange: (text: string) => void;
  autoFocus?: boolean;
  testID: string;
}

/**
 * The cross empties the field through the same onChange as typing, so clearing it begins a search
 * like any other change. It shows only while there is something to clear.
 */
const SearchField = ({ value, onChange, ...field }: SearchFieldProps) => (
  <TextInput
    {...field}
    value={value}
    onTextChange={(_, text) => onChange(text)}
    leftIcon="search"
    rightIcon={value ? 'close' : undefined}
    rightIconPress={() => onChange('')}
  />
);

/**
 * Taken from the hook itself, so Notice and Found follow whatever it returns.
 */
type Search = ReturnType<typeof useOperaSearch>;

function Notice({ reservations, failures, isLoading, roomNumber, lastName }: Search) {
  // Exactly five found means that there may be more, so the cashier is asked to narrow the search;
  // with four the list is complete.
  if (reservations.length === FULL_PAGE) return <InfoNote text="labels.opera.reservationSearchHint" />;
  // Nothing found is said only after a search that has ended well: not with both fields empty, not
  // while loading, and not after a failure, which has its own texts.
  const isMissed = !!(roomNumber || lastName) && reservations.length === 0 && !isLoading && failures.length === 0;
  return isMissed && <TranslatedText value="labels.opera.noRoomsFound" accent="error" />;
}

function Found({ reservations, chosen, choose, isLoading }: Search) {
  const styles = useStyles();
  // Waiting shows only when there is no list to look at. During a new search the former
  // reservations stay in view. When nothing is loading this gives false, which React draws as
  // nothing.
  if (reservations.length === 0) return isLoading && <Waiting />;
  return (
    <ul className={styles.found}>
      {reservations.map(({ reservationId, roomId, guestName }) => (
        <li key={reservationId}>
          <SelectableListItem
            title={roomId}
            subtitle={guestName}
            icon="bed"
            selected={reservationId === chosen?.reservationId}
            onSelect={() => choose(reservationId)}
            customRightIconRenderer={() => (
              <ThemedText size="sm" accent="secondary">
                #{reservationId}
              </ThemedText>
            )}
            testID={`reservation-${reservationId}`}
          />
        </li>
      ))}
    </ul>
  );
}

/** Looks for a reservation in Opera, and has the back office put the bill on it. */
export function OperaPaymentView() {
  const styles = useStyles();
  const dispatch = useDispatch();
  const { invoice } = usePaidBill();
  const search = useOperaSearch();
  // isLoading holds the charge back: a reservation tapped in the former list may be missing from
  // the one on its way, and the hook then drops the choice.
  const { chosen, isLoading, setFailures } = search;
  const charge = async () => {
    // Narrows chosen for the call below; the hook gives undefined when no reservation is marked.
    if (!chosen) return;
    // Emptied first so that old texts don't stand beside a new try. A charge that gives null
    // leaves the list empty.
    setFailures([]);
    setFailures((await dispatch(chargeOperaReservation(invoice, chosen)))?.texts ?? []);
  };
  return (
    <OfficeChargeFrame
      canCharge={!!chosen && !isLoading}
      onCharge={charge}
      failures={search.failures}
      testID="operaView"
    >
      <div className={styles.search}>
        <SearchField
          label="labels.opera.searchByRoomNo"
          value={search.roomNumber}
          onChange={search.setRoomNumber}
          autoFocus
          testID="operaRoom"
        />
        <SearchField
          label="labels.opera.searchByLastName"
          value={search.lastName}
          onChange={search.setLastName}
          testID="operaName"
        />
        <Notice {...search} />
        <Found {...search} />
      </div>
    </OfficeChargeFrame>
  );
}
