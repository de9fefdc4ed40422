/*
 * Asks the hotel the two questions of a room charge: who sleeps in a room, and to put a sum on one
 * guest. Both go through `send`, which adds the till's own fields, builds the frame, hands it
 * over, reads the answer and turns each outcome into a `HotellinxResult`. The id from
 * `createTransactionIdForInvoice` is made before the enquiry and used again for the transfer.
 */
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { connectionAvailable } from '@/core/platform/network';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectCurrencyCode } from '@/features/config/selectors';
import type { HotellinxCharge, RoomChoice } from '../types';
import { selectHotellinxConfig } from './config';
import type { HotellinxError } from './errors';
import { toHotellinxError } from './errors';
import type { HotelGuest, PostingRequest } from './frames';
import {
  buildPostingRequest,
  createHotellinxTransactionId,
  formatHotellinxAmount,
  HOTELLINX_STATUS_OK,
  parsePostingAnswer,
} from './frames';
import { sendHotellinxMessage } from './send';

export type HotellinxResult<T> = { ok: true; value: T } | { ok: false; error: HotellinxError };

/**
 * What differs from one question to the next; `requestOf` takes the other fields from the store.
 */
type OwnFields = Omit<PostingRequest, 'posId' | 'restaurantId' | 'receiverId' | 'senderId' | 'currency'>;

function requestOf(state: RootState, own: OwnFields): PostingRequest {
  const { posId, restaurantId, receiverId } = selectHotellinxConfig(state);
  // 0 stands for a till that has no cashpoint assigned.
  const senderId = state.cashpoint.assigned?.cashpointId ?? 0;
  return { posId, restaurantId, receiverId, senderId, currency: selectCurrencyCode(state) ?? '', ...own };
}

/**
 * Names the question in the log by id, hotel, room and amount, without `guestName`.
 */
const describe = ({ type, transactionId, hotelCode, room, amountCents, retransmit }: PostingRequest): string => {
  const what = `${type} tx=${transactionId} hotel=${hotelCode} room=${room}`;
  return `Hotellinx ${what} amount=${formatHotellinxAmount(amountCents).trim()}${retransmit ? ' retransmit=1' : ''}`;
};

/** One question to the hotel. Always resolves. */
const send =
  (own: OwnFields): ThunkAction<Promise<HotellinxResult<HotelGuest[]>>> =>
  async (_dispatch, getState) => {
    const { isCloud, layout, host, port, connectTimeoutMs, answerTimeoutMs } = selectHotellinxConfig(getState());
    const request = requestOf(getState(), own);
    const step = request.type === 'PPTR' ? 'transfer' : 'enquiry';
    const about = describe(request);
    // Logs and answers in one step. The log isn't awaited, so it can't hold up the result.
    const fail = (why: string, error: HotellinxError): HotellinxResult<never> => {
      void addPosErrorLog(`${about} ${why}`);
      return { ok: false, error };
    };
    // Checked for the cloud alone, since a local hotel can be reached without internet. No frame
    // exists yet, so on a first transfer this ends as a plain refusal.
    if (isCloud && !connectionAvailable()) return fail('noInternet', { kind: 'noInternet' });
    const message = buildPostingRequest(request, layout);
    let frame: string;
    try {
      frame = await sendHotellinxMessage({ host, port, message, connectTimeoutMs, answerTimeoutMs }, isCloud);
    } catch (error) {
      // The step matters: a lost answer is `communication` for an enquiry, but `transferUncertain`
      // for a transfer.
      return fail(messageOf(error), toHotellinxError(error, step));
    }
    const read = parsePostingAnswer(frame, request.transactionId);
    // An answer did come, so the frame was sent. `null` is no transport error, and a transfer
    // whose answer can't be read therefore becomes `transferUncertain`.
    if (!read.ok) return fail(`${read.reason}: ${read.detail}`, toHotellinxError(null, step));
    const { statusCode, guests, errorText } = read.answer;
    void addPosLog(`${about} status=${statusCode}`);
    // A transfer gets a list here as well, but its type is `unknown` to the caller: only `ok`
    // counts.
    if (statusCode === HOTELLINX_STATUS_OK) return { ok: true, value: guests };
    // A refusal is a proper answer, so it has its line in the ordinary log above and none in the
    // error log.
    return { ok: false, error: { kind: 'declined', code: statusCode, text: errorText } };
  };

/** Who sleeps in a room. */
export const hotellinxEnquiry = ({
  hotelId,
  room,
  transactionId,
}: RoomChoice & { transactionId: string }): ThunkAction<Promise<HotellinxResult<HotelGuest[]>>> =>
  send({
    type: 'PPER',
    transactionId,
    hotelCode: hotelId,
    room: room.trim(),
    guestNo: 0,
    guestName: '',
    amountCents: 0,
    slots: [],
    retransmit: false,
  });

/** Puts the sum on a guest's account. `retransmit`: the hotel may have done so before, and then does nothing more. */
export const hotellinxTransfer = (
  { transactionId, hotelId, room, guestNo, guestName, amountCents, slots }: HotellinxCharge,
  retransmit: boolean,
): ThunkAction<Promise<HotellinxResult<unknown>>> =>
  send({ type: 'PPTR', transactionId, hotelCode: hotelId, room, guestNo, guestName, amountCents, slots, retransmit });

/**
 * Where the hotel wants the invoice number, each search for one bill gets the same id; otherwise
 * each gets a new one.
 */
export const createTransactionIdForInvoice =
  (invoiceNo: number): ThunkAction<string> =>
  (_dispatch, getState) =>
    createHotellinxTransactionId(
      new Date(),
      Math.random,
      invoiceNo,
      selectHotellinxConfig(getState()).invoiceAsTransactionId,
    );
