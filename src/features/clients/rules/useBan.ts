import dayjs from 'dayjs';
import { apiError } from '@/core/api/errors';
import { RefusedClient } from './refusedClient';

const CLIENT_USE_BAN_DATE_FORMAT = 'DD.MM.YYYY HH:mm:ss';
const CLIENT_CARD_USE_BANNED = 'CLIENT_CARD_USE_BANNED';

/** A card that was used rests for some hours. */
export interface ClientUseBan {
  lastUse: Date;
  /** From then on it may be used again. */
  nextUse: Date;
}

export class ClientCardUseBannedError extends RefusedClient {
  override name = 'ClientCardUseBannedError';
  constructor() {
    super('Client card cool-down period (clientUseBanHours) has not passed');
  }
}

const timeOf = (text: unknown): Date | null => {
  const time = typeof text === 'string' && text ? new Date(text) : null;
  return time && !Number.isNaN(time.getTime()) ? time : null;
};

export function getClientUseBan(
  lastUseTime: string | null | undefined,
  hours: number,
  now = new Date(),
): ClientUseBan | null {
  const lastUse = timeOf(lastUseTime);
  if (!lastUse || !(hours > 0)) return null;
  const nextUse = new Date(lastUse.getTime() + hours * 3_600_000);
  return nextUse > now ? { lastUse, nextUse } : null;
}

/** The back office knows of a use at another till. */
export function isClientUseBannedError(error: unknown): boolean {
  const response = apiError(error)?.response;
  const messages = response?.data?.error?.messages ?? [];
  return response?.status === 409 && messages.some(({ errorCode }) => errorCode === CLIENT_CARD_USE_BANNED);
}

export function getClientUseBanFromUseError(error: unknown): ClientUseBan | null {
  if (!isClientUseBannedError(error)) return null;
  const times = apiError(error)?.response?.data?.data as { lastUse?: unknown; nextUse?: unknown } | null | undefined;
  const [lastUse, nextUse] = [timeOf(times?.lastUse), timeOf(times?.nextUse)];
  return lastUse && nextUse ? { lastUse, nextUse } : null;
}

export const getClientUseBanMessageParams = ({ lastUse, nextUse }: ClientUseBan) => ({
  lastUse: dayjs(lastUse).format(CLIENT_USE_BAN_DATE_FORMAT),
  nextUse: dayjs(nextUse).format(CLIENT_USE_BAN_DATE_FORMAT),
});
