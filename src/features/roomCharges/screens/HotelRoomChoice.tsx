import { useEffect, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { resolveSelectedHotelId } from '../rules/hotels';
import type { RoomChoice } from '../types';

const LONGEST_ROOM = 10;

const useStyles = makeThemedStyles(({ sizing }) => ({
  fields: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

interface HotelRoomChoiceProps {
  /** Told what is chosen each time that it changes; null while something is missing. */
  onChange: (choice: RoomChoice | null) => void;
  disabled?: boolean;
  /** The Enter key, after the room's number. */
  onSubmit?: () => void;
}

/** Names a hotel, where there are several, and the room. */
export function HotelRoomChoice({ onChange, disabled = false, onSubmit }: HotelRoomChoiceProps) {
  const styles = useStyles();
  const hotels = useSelector((state) => state.hotel.hotels.list);
  const [picked, pick] = useState<number | null>(null);
  const [room, setRoom] = useState('');
  // A list that is sorted anew must not change the hotel under the cashier's hands.
  const hotelId = resolveSelectedHotelId(hotels, picked);
  if (hotelId !== undefined && hotelId !== picked) pick(hotelId);
  const tell = useLatest(onChange);
  const named = room.trim();
  useEffect(() => {
    tell.current(hotelId !== undefined && named ? { hotelId, room: named } : null);
  }, [tell, hotelId, named]);
  return (
    <div className={styles.fields}>
      {hotels.length > 1 && (
        <DropdownSelect
          value={hotelId}
          options={hotels.map((each) => ({ value: each.hotelId, label: each.hotelName }))}
          handleSelect={pick}
          disabled={disabled}
          textInputProps={{ label: 'labels.hotelPay.hotel' }}
          testID="hotel"
        />
      )}
      <TextInput
        label="labels.hotelPay.roomNumber"
        value={room}
        onTextChange={(_, text) => setRoom(text)}
        maxLength={LONGEST_ROOM}
        autoFocus
        returnKeyType={onSubmit ? 'search' : 'done'}
        onSubmitEditing={onSubmit}
        disabled={disabled}
        leftIcon="bed"
        rightIcon={room ? 'close' : undefined}
        rightIconPress={() => setRoom('')}
        testID="roomNumber"
      />
    </div>
  );
}
