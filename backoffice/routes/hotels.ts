/*
 * Lists hotel rooms and guests and charges bills to them, in the shapes of two systems, Mews and
 * Opera. Both read the same rooms and guests and differ in what they send and check. Each charging
 * route finds its guest and bill, then hands them to the shared charge function, which records the
 * room charge and adds the payment to the bill. Refusals are thrown, so a charge that is refused
 * there writes nothing.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import type { InvoicePayment } from '@/features/invoice/types';
import type { HotelPaymentRecord } from '@/features/roomCharges/types';
import type { Bill } from '../bills';
import { isOpen, paidAmount } from '../bills';
import type { Call, Routes } from '../call';
import { integer, list, Refusal, record, text } from '../call';
import { changed } from '../changes';
import { addOfficePayment, findBill } from './bills';

export interface HotelRoom {
  roomId: string;
  name: string;
  floorNumber: number;
  locationNotes: string;
}

export interface HotelGuest {
  guestId: string;
  firstName: string;
  lastName: string;
  /**
   * Null for a guest without a room. Mews answers then carry a null room, and Opera refuses the
   * charge.
   */
  roomId: string | null;
  birthDate: string;
  phone: string;
  classifications: string[];
}

declare module '../tables' {
  interface TableRows {
    hotels: { hotelId: number; hotelName: string };
    /** Which system charges rooms for a cashpoint, where one behind the back office does. */
    hotelSystems: { cashpointId: number; system: 'mews' | 'opera' };
    hotelRooms: HotelRoom;
    hotelGuests: HotelGuest;
    /** What has been put on guests' accounts. */
    roomCharges: { chargeId: number; guestId: string; roomNumber: string; invoiceNo: number; sum: number };
  }
}

/**
 * Undefined for a cashpoint without a hotel system, so both status routes then say no.
 */
const systemOf = ({ tables, cashpointId }: Call) => tables.get('hotelSystems', cashpointId)?.system;

/**
 * Ignores case, and spaces around the searched part: " An " is found in "Hanna". A part of nothing
 * but spaces matches every text.
 */
const holds = (text: string, part: string): boolean => text.toLowerCase().includes(part.trim().toLowerCase());

const mewsRoom = ({ roomId, ...room }: HotelRoom) => ({ id: roomId, ...room });

function mewsGuest({ tables }: Call, guest: HotelGuest) {
  const { guestId, firstName, lastName, roomId, classifications, birthDate, phone } = guest;
  const room = tables.get('hotelRooms', roomId ?? '');
  const customer = { classifications, birthDate, phone };
  return { id: guestId, firstName, lastName, room: room ? mewsRoom(room) : null, reservation: null, customer };
}

/** Most hotels want a word in the language of whoever reads it. */
const refuse = (errorCode: string, why: string): never => {
  // Always throws. Calls that are written with return are so for type checking, which does not see
  // from a bare call that the code after it is out of reach.
  throw new Refusal(400, errorCode, why);
};

/** The payment stands on our copy of the bill when the answer leaves: a till that never hears it finds it there. */
function charge(call: Call, bill: Bill, guest: HotelGuest, roomNumber: string): HotelPaymentRecord {
  const { tables, cashpointId } = call;
  const { invoiceNo, invoiceSum, payments } = bill.header;
  const sum = Math.round((invoiceSum - paidAmount(payments)) * 100) / 100;
  // Any earlier payment blocks the charge, not just a full one: a bill of 40 with 10 paid has 30
  // left and is still refused. A room is thus charged for the whole bill or not at all.
  if (!isOpen(bill) || payments.length > 0 || sum === 0) refuse('Invoice_NotPayable', 'This invoice is paid already');
  // The row number is left out of the type because it is not chosen here; the payment goes to
  // addOfficePayment without one.
  const payment: Omit<InvoicePayment, 'rowId'> = {
    invoiceNo,
    paymentType: PaymentTypeId.hotelPay,
    paymentSum: sum,
    paymentTime: new Date(call.now()).toISOString(),
    cashIn: 0,
    cashOut: 0,
    vxUserId: bill.header.vxUserId,
    posId: cashpointId,
    additionalInfo: '',
    invoiceRowsCount: bill.rows.length,
    clientCardId: null,
    clientName: `${guest.firstName} ${guest.lastName}`,
    card: '',
    cardName: '',
    transferClientId: null,
    room: roomNumber,
    paymentTypeDto: { paying: true, tip: false },
  };
  const chargeId = tables.nextKey('roomCharges');
  tables.put('roomCharges', chargeId, { chargeId, guestId: guest.guestId, roomNumber, invoiceNo, sum });
  return addOfficePayment(call, bill, payment);
}

function orderFromMews(call: Call) {
  const { invoiceNo, customerId, roomNumber, sum, items } = record(call.body);
  const bill = findBill(call, invoiceNo);
  const guest = call.tables.get('hotelGuests', text(customerId, 'customerId'));
  // Guests classified as Cashlist get the same refusal as unknown ones. After this return guest is
  // known to be defined.
  if (!guest || guest.classifications.includes('Cashlist')) return refuse('Mews_Refused', 'This guest pays at once');
  // Only checks that each quantity is an integer; the results are dropped, and the items are
  // neither added up nor stored.
  for (const item of list(items, 'items')) integer(record(item, 'item').quantity, 'quantity');
  // The sum sent must equal that of our copy of the bill exactly, so a till with another state of
  // the bill cannot charge it.
  if (sum !== bill.header.invoiceSum) refuse('Mews_WrongSum', `The invoice comes to ${bill.header.invoiceSum}`);
  return charge(call, bill, guest, roomNumber === undefined ? '' : text(roomNumber, 'roomNumber'));
}

const MOST_RESERVATIONS = 5;

function findReservations({ tables, query }: Call) {
  const [roomNumber, lastName] = [query.get('roomNumber') ?? '', query.get('lastName') ?? ''];
  const reservations = tables.all('hotelGuests').flatMap((guest) => {
    const room = tables.get('hotelRooms', guest.roomId ?? '');
    // The room must begin with what was typed, while the last name may contain it anywhere: "10"
    // finds rooms 10 and 101 but not 210. A guest whose room is not found is skipped.
    if (!room?.name.startsWith(roomNumber.trim()) || !holds(guest.lastName, lastName)) return [];
    const guestName = `${guest.firstName} ${guest.lastName}`;
    // The guest's id serves as the reservation's id, and chargeInOpera looks the guest up by it
    // again. The roomId given out is the room's name, not its key.
    return [{ reservationId: guest.guestId, roomId: room.name, guestName }];
  });
  // Cut after filtering, so these are the first five matches in table order.
  return { reservations: reservations.slice(0, MOST_RESERVATIONS) };
}

function chargeInOpera(call: Call) {
  const { invoiceNo, reservationId, roomNumber } = record(call.body);
  const guest = call.tables.get('hotelGuests', text(reservationId, 'reservationId'));
  if (!guest?.roomId) return refuse('Opera_NoReservation', 'This reservation has ended');
  return charge(call, findBill(call, invoiceNo), guest, text(roomNumber, 'roomNumber'));
}

export const hotelRoutes: Routes = {
  'GET Hotels': changed('hotels'),
  'GET Mews/Status': (call) => ({ isActive: systemOf(call) === 'mews' }),
  'GET Mews/Rooms': ({ tables, query }) =>
    tables
      .all('hotelRooms')
      .filter(({ name }) => holds(name, query.get('name') ?? ''))
      .map(mewsRoom),
  'GET Mews/Rooms/:roomId/Customers': (call) =>
    call.tables
      .all('hotelGuests')
      .filter(({ roomId }) => roomId === call.params.roomId)
      .map((guest) => mewsGuest(call, guest)),
  'GET Mews/Customers': (call) =>
    call.tables
      .all('hotelGuests')
      .filter(({ firstName, lastName }) => holds(`${firstName} ${lastName}`, call.query.get('name') ?? ''))
      .map((guest) => mewsGuest(call, guest)),
  'POST Mews/Orders': orderFromMews,
  'GET Opera/IsActive': (call) => systemOf(call) === 'opera',
  'GET Opera/Reservations': findReservations,
  'POST v2/Opera/Charge': chargeInOpera,
};
