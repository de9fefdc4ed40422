/*
 * Draws the Mews side of room charging: a search field with rooms and guests below it, or the
 * guests of one room while its door is open. The search state lives in useMewsSearch, which
 * MewsPaymentView calls once and spreads into whichever list is shown, so both lists work on the
 * same choice and the same open room. A tap on a room opens it, a tap on a guest sets chosen, and
 * onCharge then dispatches chargeMewsGuest with the bill, that guest and roomToCharge. Texts of a
 * charge that failed go back into the hook and reach the frame from there.
 */
import { Icon } from '@/components/icons/Icon';
import { TextInput } from '@/components/inputs/TextInput';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { Pressable } from '@/components/press/Pressable';
import { touchTarget } from '@/components/press/touchTarget';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { usePaidBill } from '@/features/payment/entry/paymentPage';
import { useTranslate } from '@/translations/useTranslate';
import { OfficeChargeFrame } from '../screens/OfficeChargeFrame';
import { chargeMewsGuest } from './charge';
import { Fact, MewsCustomerItem } from './MewsCustomerItem';
import type { MewsEntry } from './MewsList';
import { MewsList } from './MewsList';
import { isMewsCustomerChargeable } from './rules';
import type { MewsGuest, MewsRoom } from './types';
import { useMewsSearch } from './useMewsSearch';

/**
 * In back, touchTarget is spread first, so the keys written after it win where both set the same
 * one.
 */
const useStyles = makeThemedStyles(({ sizing: { spacing } }) => ({
  search: { display: 'flex', flexDirection: 'column', gap: spacing[30] },
  back: { ...touchTarget, display: 'flex', alignItems: 'center', gap: spacing[20], alignSelf: 'flex-start' },
  room: { display: 'flex', flexWrap: 'wrap', columnGap: spacing[40] },
}));

type Search = ReturnType<typeof useMewsSearch>;

function RoomItem({ room, onOpen }: { room: MewsRoom; onOpen: (room: MewsRoom) => void }) {
  const styles = useStyles();
  const translate = useTranslate();
  const { id, name, floorNumber, locationNotes } = room;
  // A null or missing floor shows as a dash, but floor 0 stays 0, because ?? passes over null and
  // undefined only. Empty notes draw no second fact.
  const facts = (
    <span className={styles.room}>
      <Fact icon="stairs" text={translate('labels.mews.floor', { floor: floorNumber ?? '–' })} />
      {locationNotes && <Fact icon="map-marker-outline" text={locationNotes} />}
    </span>
  );
  return (
    <SelectableListItem
      title={name}
      details={facts}
      icon="bed"
      customRightIconRenderer={() => <Icon name="chevron-right" />}
      onSelect={() => onOpen(room)}
      testID={`mewsRoom-${id}`}
    />
  );
}

/**
 * Serves both lists. showsRoom is false behind an open door, where the room already stands above
 * the list.
 */
const guestEntries = (guests: readonly MewsGuest[], { chosen, choose }: Search, showsRoom: boolean): MewsEntry[] =>
  guests.map((guest) => ({
    key: `guest-${guest.id}`,
    // Guests are compared by id, not as objects: a list that is read again brings new objects, and
    // the mark must stay on the same guest.
    draw: () => (
      <MewsCustomerItem guest={guest} isChosen={guest.id === chosen?.id} onChoose={choose} showsRoom={showsRoom} />
    ),
  }));

/**
 * A group without members gives no entry at all, so when neither rooms nor guests are found the
 * whole list is empty and not two bare headings.
 */
const heading = (key: 'rooms' | 'guests', count: number): MewsEntry[] =>
  count === 0
    ? []
    : [{ key, draw: () => <TranslatedText value={`labels.mews.${key}`} i18nOptions={{ count }} fontWeight={600} /> }];

function MewsRoomsAndGuestsList(search: Search) {
  const { rooms, guests, ...state } = search.findings;
  // The prefixes keep keys apart when a room and a guest have the same id; the headings use the
  // bare words.
  const entries = [
    ...heading('rooms', rooms.length),
    ...rooms.map((room) => ({ key: `room-${room.id}`, draw: () => <RoomItem room={room} onOpen={search.open} /> })),
    ...heading('guests', guests.length),
    ...guestEntries(guests, search, true),
  ];
  return (
    <>
      <TextInput
        label="labels.mews.searchByRoomOrGuest"
        value={search.text}
        onTextChange={(_, text) => search.type(text)}
        autoFocus
        leftIcon="search"
        rightIcon={search.text ? 'close' : undefined}
        rightIconPress={() => search.type('')}
        testID="mewsSearch"
      />
      <MewsList entries={entries} none="labels.mews.noRoomsOrGuestsFound" {...state} />
    </>
  );
}

function MewsRoomCustomersList({ room, ...search }: Search & { room: MewsRoom }) {
  const styles = useStyles();
  // A question about one room fills guests only, so its rooms are dropped here. What remains,
  // awaited and hasFailed, goes to MewsList.
  const { guests, rooms: _, ...state } = search.roomFindings;
  // The parameters took room out of search, so it is put back to make a full Search again.
  const entries = guestEntries(guests, { ...search, room }, false);
  return (
    <>
      <Pressable style={styles.back} onPress={() => search.open(null)} testID="mewsBack">
        <Icon name="arrow-back" />
        <TranslatedText value="labels.mews.room" i18nOptions={{ room: room.name }} fontWeight={600} size="lg" />
      </Pressable>
      <MewsList entries={entries} none="labels.mews.noClientsInGivenRoom" {...state} />
    </>
  );
}

/** Looks for a guest in Mews, by name or by room, and has the back office put the bill on the guest's account. */
export function MewsPaymentView() {
  const styles = useStyles();
  const dispatch = useDispatch();
  const { invoice, invoiceRows } = usePaidBill();
  const search = useMewsSearch();
  const { chosen, room, roomToCharge, setFailures } = search;
  // A bill with nothing left to pay, or without rows, can't be charged whoever is chosen.
  const isPayable = getToPaySum(invoice) !== 0 && invoiceRows.length > 0;
  const charge = async () => {
    if (!chosen) return;
    // Texts of the last try are cleared before the wait, so they don't stand there during the new
    // one. A null result leaves the list empty.
    setFailures([]);
    setFailures((await dispatch(chargeMewsGuest(invoice, chosen, roomToCharge)))?.texts ?? []);
  };
  return (
    <OfficeChargeFrame
      canCharge={!!chosen && isMewsCustomerChargeable(chosen) && isPayable}
      onCharge={charge}
      failures={search.failures}
      testID="mewsView"
    >
      <div className={styles.search}>
        {room ? <MewsRoomCustomersList {...search} room={room} /> : <MewsRoomsAndGuestsList {...search} />}
      </div>
    </OfficeChargeFrame>
  );
}
