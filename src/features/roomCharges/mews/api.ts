/*
 * Talks to the back office about Mews: reads rooms and guests, and posts the order that charges
 * one. The three reads share one helper, which limits the wait, turns a null answer into an empty
 * list, and logs a failure before passing it on. The post has no limit or log of its own; its
 * caller hands in the signal.
 */
import { apiError, messageOf } from '@/core/api/errors';
import { fetchData, sendData } from '@/core/api/fetchData';
import { addPosErrorLog } from '@/core/log/appLogger';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import type { HotelPaymentRecord } from '../types';
import type { MewsGuest, MewsOrder, MewsRoom } from './types';

/**
 * Adds the body of the answer to the message when there is one, so the log also tells what the
 * back office said.
 */
const describe = (error: unknown): string => {
  const answer = apiError(error)?.response?.data;
  return answer === undefined ? messageOf(error) : `${messageOf(error)} ${JSON.stringify(answer)}`;
};

/** A list that the cashier waits for. */
async function read<T>(name: string, url: string, query?: { name: string }): Promise<readonly T[]> {
  try {
    const encoded = query && { name: encodeURIComponent(query.name) };
    return (await withTimeLimit(ANSWER_TIME_LIMIT, () => fetchData<T[] | null>(url, encoded))) ?? [];
  } catch (error) {
    // The log isn't waited for, and the error is thrown on: the search must learn that this list
    // failed, or it would look like an empty one.
    void addPosErrorLog(`Mews.${name} => ${describe(error)}`);
    throw error;
  }
}

export const getMewsRooms = (name: string) => read<MewsRoom>('getMewsRooms', 'Mews/Rooms', { name });

/**
 * The id is part of the path, so it is encoded: a slash in it would otherwise begin a new segment.
 */
export const getMewsCustomersByRoomId = (roomId: string) =>
  read<MewsGuest>('getMewsCustomersByRoomId', `Mews/Rooms/${encodeURIComponent(roomId)}/Customers`);

export const searchMewsCustomers = (name: string) => read<MewsGuest>('searchMewsCustomers', 'Mews/Customers', { name });

/** Puts the order on the guest's account; gives the payment that pays the bill. */
export const registerMewsPayment = (order: MewsOrder, signal?: AbortSignal): Promise<HotelPaymentRecord | null> =>
  sendData('post', 'Mews/Orders', order, { signal });
