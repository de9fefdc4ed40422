/*
 * Lets the user choose a hotel room, find its guests and charge the bill to the selected one. The
 * room choice lives here, while guests, selection, failures and the charge itself belong to the
 * search hook. The order is fixed: a room has to be chosen before a search, and confirming waits
 * until the hook says that it can charge.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { PaymentFrame } from '@/features/payment/entry/PaymentFrame';
import { HotelRoomChoice } from '../screens/HotelRoomChoice';
import { Failures, OnlyNote, Waiting } from '../screens/Notes';
import type { RoomChoice } from '../types';
import { useHotellinxGuestSearch } from './useHotellinxGuestSearch';

const useStyles = makeThemedStyles(({ sizing: { spacing } }) => ({
  search: { display: 'flex', flexDirection: 'column', gap: spacing[30] },
  guests: { display: 'flex', flexDirection: 'column', gap: spacing[20], margin: 0, padding: 0, listStyle: 'none' },
}));

/** Asks the hotel who sleeps in a room, and puts the whole bill on the account of one of them. */
export function HotellinxGuestSearchView() {
  const styles = useStyles();
  const hasHotels = useSelector((state) => state.hotel.hotels.list.length > 0);
  const [choice, choose] = useState<RoomChoice | null>(null);
  const search = useHotellinxGuestSearch();
  const { guests, selectedGuestNo, selectGuest, failures, isBusy, isCharging } = search;
  // The early returns come after all hooks, which must run on each render.
  if (!hasHotels) return <OnlyNote text="labels.hotellinx.noHotels" />;
  // Earlier payments rule this view out, except while a charge is running: then the frame stays up
  // even if the bill gains a payment meanwhile. Failures are shown in preference to the general
  // note, so their reason isn't lost.
  if (search.hasPriorPayments && !isCharging) {
    return failures.length > 0 ? <Failures texts={failures} /> : <OnlyNote text="labels.mews.noPartialPayment" />;
  }
  // A different room resets the search, or guests found for the former room would stay on offer
  // next to the new one.
  const change = (changed: RoomChoice | null) => {
    choose(changed);
    search.resetSearch();
  };
  // Checks the choice and the busy state itself, because submitting from the room choice doesn't
  // pass through the button and its disabled state.
  const find = () => choice && !isBusy && search.findGuests(choice);
  // The waiting notice has a text of its own only during a charge, not during a guest search. The
  // heading above the guests depends on there being a list, so an empty list still shows it.
  // Guests can't be switched while a request runs.
  return (
    <PaymentFrame
      button={{ onPress: search.chargeRoom, disabled: !search.canCharge, label: 'labels.button.confirm' }}
      isRunning={isCharging}
      notice={<Failures texts={failures} />}
      testID="hotellinxView"
    >
      <div className={styles.search}>
        <HotelRoomChoice onChange={change} disabled={isBusy} onSubmit={find} />
        <Button
          type="secondary"
          label="labels.hotellinx.search"
          leftIcon="search"
          disabled={!choice || isBusy}
          onPress={find}
          testID="searchGuests"
        />
        {isBusy && <Waiting text={isCharging ? 'labels.mews.paymentInProgress' : undefined} />}
        {guests && <TranslatedText value="labels.hotellinx.selectGuest" size="sm" accent="secondary" />}
        <ul className={styles.guests}>
          {guests?.map(({ guestNo, name }) => (
            <li key={guestNo}>
              <SelectableListItem
                title={name}
                icon="account-outline"
                selected={guestNo === selectedGuestNo}
                disabled={isBusy}
                onSelect={() => selectGuest(guestNo)}
                testID={`guest-${guestNo}`}
              />
            </li>
          ))}
        </ul>
      </div>
    </PaymentFrame>
  );
}
