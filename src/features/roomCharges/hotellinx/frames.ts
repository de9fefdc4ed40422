/*
 * Writes and reads Hotellinx frames, text in which a field is known by its place alone.
 * `buildPostingRequest` fits the values to their widths and sets a header of length, type and
 * `posId` before the body. `parsePostingAnswer` checks the length and the transaction id before it
 * trusts any other field. The id made here goes out with a request and has to come back unchanged
 * in the answer. Nothing here touches the store or the network, and time and chance are passed in.
 */
import {
  HOTELLINX_HEADER_LENGTH,
  HOTELLINX_LENGTH_FIELD,
  readHotellinxMessageLength,
  toLatin1,
} from '@/core/platform/hotellinxExchange';

/**
 * Also fills the status field of each request; in an answer it is the one code that counts as
 * success.
 */
export const HOTELLINX_STATUS_OK = '2000';
/** Digits and capital letters that can't be taken for digits. */
const HOTELLINX_TRANSACTION_ID_CHARS = '0123456789ABCDEFGHJKLMNPQRSTUVWXYZ';

export interface HotellinxLayout {
  salesSlots: number;
}
export const HOTELLINX_LAYOUT = { local: { salesSlots: 10 }, cloud: { salesSlots: 20 } } as const satisfies Record<
  string,
  HotellinxLayout
>;

/** A part of the sum, under the code that the hotel's books have for it. */
export interface SalesSlot {
  code: string;
  amountCents: number;
}

/** An enquiry asks who sleeps in a room, a transfer charges one of them. */
export type MessageType = 'PPER' | 'PPTR';

export interface PostingRequest {
  type: MessageType;
  posId: string;
  senderId: number;
  restaurantId: string;
  receiverId: string;
  transactionId: string;
  /** The hotel may have had it before. */
  retransmit: boolean;
  hotelCode: number;
  room: string;
  /**
   * Padded to two digits but never cut, so it must stay below 100 or the fields behind it move.
   * The list of an answer gives 1 to 10, and an enquiry sends 0.
   */
  guestNo: number;
  guestName: string;
  currency: string;
  amountCents: number;
  slots: readonly SalesSlot[];
}

export interface HotelGuest {
  /** The place in the hotel's list, from 1. */
  guestNo: number;
  name: string;
}

interface PostingAnswer {
  statusCode: string;
  guests: HotelGuest[];
  errorText: string;
  currency: string;
  amount: string;
}

type ReadAnswer =
  { ok: true; answer: PostingAnswer } | { ok: false; reason: 'brokenFrame' | 'wrongTransactionId'; detail: string };

/**
 * Cuts as well as pads: text that is too long loses its end.
 */
const padRight = (text: string, width: number): string => text.padEnd(width).slice(0, width);
/**
 * Here the front is lost, so that the last digits and the cents stay in their places.
 */
const padLeft = (text: string, width: number): string => text.padStart(width).slice(-width);

/**
 * 5 in three places is 005, and 12345 in four is 2345.
 */
const zeroPadded = (value: number, width: number): string => String(value).padStart(width, '0').slice(-width);

const AMOUNT_WIDTH = 10;
const CODE_WIDTH = 5;

/** "     45.50" for 4550 cents. */
export const formatHotellinxAmount = (cents: number): string => padLeft((cents / 100).toFixed(2), AMOUNT_WIDTH);

/** The whole frame: each field has its place and its width, whatever is in it. */
export function buildPostingRequest(request: PostingRequest, { salesSlots }: HotellinxLayout): string {
  // Missing slots go out blank with 0.00, and slots beyond the layout are dropped, so the caller
  // has to fit them first, as `fitSalesSlots` does.
  const slots = Array.from({ length: salesSlots }, (_, place) => request.slots[place] ?? { code: '', amountCents: 0 });
  // A second run of codes that stays blank: 50 characters locally, 100 for the cloud.
  const noCodes = ' '.repeat(CODE_WIDTH * salesSlots);
  // The order of these entries is the format itself. One added, removed or of another width moves
  // all that come after it.
  const body = [
    zeroPadded(request.senderId, 4),
    padRight(request.restaurantId, 4),
    padRight(request.receiverId, 4),
    padRight(request.transactionId, 6),
    HOTELLINX_STATUS_OK,
    request.retransmit ? '1' : '0',
    zeroPadded(request.hotelCode, 3),
    '0',
    padRight(request.room, 30),
    ' '.repeat(4),
    String(request.guestNo).padStart(2, '0'),
    padRight(request.guestName, 20),
    padRight(request.currency, 3),
    formatHotellinxAmount(request.amountCents),
    ...slots.map(({ amountCents }) => formatHotellinxAmount(amountCents)),
    noCodes,
    '1',
    formatHotellinxAmount(0),
    ...slots.map(({ code }) => padRight(code, CODE_WIDTH)),
  ].join('');
  // The length counts the header too, its own eight characters included.
  const length = String(HOTELLINX_HEADER_LENGTH + body.length).padStart(HOTELLINX_LENGTH_FIELD);
  // The length is counted before the conversion, so `toLatin1` has to put exactly one character in
  // the place of each UTF-16 unit.
  return toLatin1(length + request.type + padRight(request.posId, 20) + body);
}

/**
 * Counted from 1; `namesIn` takes one off for `slice`.
 */
const NAMES = 64;
const NAME_WIDTH = 20;
const MOST_GUESTS = 10;
const ANSWER_LENGTH = 276;

function namesIn(body: string): string[] {
  const names = Array.from({ length: MOST_GUESTS }, (_, place) => {
    const start = NAMES - 1 + place * NAME_WIDTH;
    return body.slice(start, start + NAME_WIDTH).replace(/^[ \r\n]+|[ \r\n]+$/g, '');
  });
  // The list ends at the first empty name, and whatever stands behind it is ignored. This also
  // keeps `guestNo` equal to the place in the hotel's own list.
  const end = names.indexOf('');
  return end < 0 ? names : names.slice(0, end);
}

export function parsePostingAnswer(frame: string, transactionId: string): ReadAnswer {
  const prefix = frame.slice(0, HOTELLINX_LENGTH_FIELD);
  // A frame that says 309 but has 308 characters is refused before any field is read.
  if (readHotellinxMessageLength(prefix) !== frame.length) {
    return { ok: false, reason: 'brokenFrame', detail: `length field "${prefix}", received ${frame.length}` };
  }
  // The frame may truthfully be short; padding lets the missing fields read as blanks.
  const body = frame.slice(HOTELLINX_HEADER_LENGTH).padEnd(ANSWER_LENGTH);
  const received = body.slice(12, 18);
  // Compared with regard to case: an answer for 1234ab isn't one for 1234AB.
  if (received !== transactionId) {
    return { ok: false, reason: 'wrongTransactionId', detail: `expected ${transactionId}, received ${received}` };
  }
  const statusCode = body.slice(18, 22);
  const names = namesIn(body);
  // The first name field has two meanings: a guest when the status is fine, otherwise the hotel's
  // reason.
  const isOk = statusCode === HOTELLINX_STATUS_OK;
  const answer = {
    statusCode,
    guests: isOk ? names.map((name, place) => ({ guestNo: place + 1, name })) : [],
    errorText: isOk ? '' : (names[0] ?? ''),
    currency: body.slice(263, 266).trim(),
    amount: body.slice(266, 276).trim(),
  };
  return { ok: true, answer };
}

/** By the clock and by chance, or by the bill where the hotel wants to find that again. */
export function createHotellinxTransactionId(
  now: Date,
  random: () => number,
  invoiceNo: number | null,
  invoiceAsTransactionId: boolean,
): string {
  // Keeps the last six digits, 2001234567 as 234567, and fills up shorter numbers. Without a
  // number, or with 0, the clock is used after all.
  if (invoiceAsTransactionId && invoiceNo) return zeroPadded(invoiceNo, 6);
  const any = () => HOTELLINX_TRANSACTION_ID_CHARS[Math.floor(random() * HOTELLINX_TRANSACTION_ID_CHARS.length)];
  // At 07 minutes and 09 seconds, draws of 0 and 0.999 give 07090Z, just the six characters that
  // the field holds.
  return `${zeroPadded(now.getMinutes(), 2)}${zeroPadded(now.getSeconds(), 2)}${any()}${any()}`;
}
