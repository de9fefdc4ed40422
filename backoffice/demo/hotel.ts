/*
 * Holds the demo's hotel: its rooms, its guests and what becomes of charges to them. `openHotel`
 * writes rooms, guests and the payment type into the tables and sets which hotel system a till
 * uses, while `guestsOfRoom` and `coursesOfCharges` answer from the constants here without reading
 * the tables. The cents of a sum pick the outcome of a charge, and `describeHotel` prints its list
 * from the same record.
 */
import type { BackOffice } from '../backOffice';
import type { HotelCourse, Posting } from '../hotel';
import { entryKey, POS } from '../routes/configuration';
import type { HotelGuest } from '../routes/hotels';
import { SHOP_COUNTER, TERRACE } from './places';

/** The bar asks the hotel itself, which listens here. */
export const HOTEL_PORT = 3331;

const BAR = 1;
const ROOM_CHARGE = 7;

/**
 * The hundreds give the floor, and numbers ending in 03 have the view: 203 is on floor 2 and 203 %
 * 100 is 3.
 */
const rooms = [101, 102, 103, 201, 202, 203, 301].map((number) => ({
  roomId: `room-${number}`,
  name: String(number),
  floorNumber: Math.floor(number / 100),
  locationNotes: number % 100 === 3 ? 'Sea view' : '',
}));

const guest = (guestId: string, name: string, room: number | null, more: Partial<HotelGuest> = {}): HotelGuest => {
  // Only the first two words are kept, so a third word in a name would be dropped.
  const [firstName = '', lastName = ''] = name.split(' ');
  // A null room passes through `&&` and stays null, which is how g7 ends up without a room.
  const roomId = room && `room-${room}`;
  return {
    guestId,
    firstName,
    lastName,
    roomId: roomId || null,
    birthDate: '',
    phone: '',
    classifications: [],
    ...more,
  };
};

/**
 * Rooms 202 and 301 are left empty, and `describeHotel` names them as fixed text, so moving a
 * guest into one means changing that sentence too.
 */
const guests = [
  guest('g1', 'Ines Holm', 101, { birthDate: '1980-04-03', phone: '040 555 2101' }),
  guest('g2', 'Otto Holm', 101),
  guest('g3', 'Maren Quist', 102, { classifications: ['Returning'] }),
  guest('g4', 'Piet Sandberg', 103, { classifications: ['Cashlist'] }),
  guest('g5', 'Lotta Vik', 201),
  guest('g6', 'Jonas Ek', 203),
  guest('g7', 'Conference Tidewater', null, { classifications: ['PaymasterAccount'] }),
];

/** What happens to sums that end with these cents, so that anybody can see what the till does then. */
const courses: Readonly<Record<number, { course: HotelCourse; says: string }>> = {
  61: { course: { declines: '2004' }, says: 'the hotel lets the guest charge nothing' },
  63: { course: { answerLost: true }, says: 'the room is charged, and the connection breaks before the first answer' },
};

/**
 * Applies to sums whose cents aren't listed above, and to a transfer that is asked about again
 * after its answer was lost.
 */
const usual: HotelCourse = { takes: 800 };

/** What becomes of each transfer. Of one whose answer got lost the till hears when it asks again. */
export function coursesOfCharges(): (posting: Posting) => HotelCourse {
  // Belongs to one call of `coursesOfCharges`. The returned function has to be kept and reused, or
  // a repeated transfer would look new and lose its answer again.
  const lost = new Set<string>();
  return ({ transactionId, cents }) => {
    // A sum of 1263 cents leaves 63, so its answer gets lost; 1250 leaves 50, which isn't listed,
    // and takes the usual course.
    const course = courses[cents % 100]?.course ?? usual;
    if (!course.answerLost) return course;
    // The second time the same transactionId comes, the charge goes through.
    if (lost.has(transactionId)) return usual;
    lost.add(transactionId);
    return course;
  };
}

export const describeHotel = (): string[] => [
  `Rooms are ${rooms.map(({ name }) => name).join(', ')}; nobody sleeps in 202 and 301.`,
  'The bar asks the hotel itself. Of sums that end like these',
  ...Object.entries(courses).map(([cents, { says }]) => `  x.${cents}  ${says}`),
];

/** Who sleeps in a room, as the hotel's own system knows it. */
export const guestsOfRoom = (name: string): string[] | undefined =>
  rooms.some((room) => room.name === name)
    ? guests.flatMap(({ roomId, firstName, lastName }) => (roomId === `room-${name}` ? `${firstName} ${lastName}` : []))
    : undefined;

/** A hotel above the restaurant: bills go on its rooms, at each till by another system. */
export function openHotel({ tables }: Pick<BackOffice, 'tables'>, hotelPort = HOTEL_PORT): void {
  const path = 'PaymentTypes/Availability';
  // Flags that are already stored are kept and only enableHotelPay is set. Spreading undefined
  // adds nothing, so a missing entry does no harm.
  const flags = tables.get('fixedAnswers', path)?.data;
  tables.put('fixedAnswers', path, { path, data: { ...(flags as object), enableHotelPay: true } });
  const type = { paymentTypeId: ROOM_CHARGE, description: 'Room', paying: true, additionalInfo: false, tip: false };
  tables.put('paymentTypes', ROOM_CHARGE, { ...type, toFiscal: true });
  tables.put('hotels', 1, { hotelId: 1, hotelName: 'Tern Hotel' });
  tables.put('hotels', 2, { hotelId: 2, hotelName: 'Lighthouse Inn' });
  for (const room of rooms) tables.put('hotelRooms', room.roomId, room);
  for (const each of guests) tables.put('hotelGuests', each.guestId, each);
  // The terrace and the shop counter get a row that names their system; the bar gets configuration
  // entries further down instead.
  tables.put('hotelSystems', TERRACE, { cashpointId: TERRACE, system: 'mews' });
  tables.put('hotelSystems', SHOP_COUNTER, { cashpointId: SHOP_COUNTER, system: 'opera' });
  for (const [keyword, intValue] of Object.entries({ enableHotellinx: 1, hotellinxPort: hotelPort })) {
    const entry = { section: POS, keyword, intValue, cashpointId: BAR };
    tables.put('configuration', entryKey(entry), entry);
  }
}
