import { ClientCardUseType } from '@/core/constants/enums';
import type { Invoice } from '@/features/invoice/types';
import type { BusinessClient, BusinessClientWrapper, ClientCard, SelectedClient } from '../types';

/** A company: it has no client card. */
export const isClientTransferClient = (client: SelectedClient | null | undefined): client is BusinessClientWrapper =>
  !!client && !client.clientCardId;

/** The card of a client, where the one at the till may be a company. */
export const cardOf = (client: SelectedClient | null): ClientCard | null => (client?.clientCardId ? client : null);

/** The card of a bill's client, as long as they are the one at the till. */
export function cardOfInvoice(
  client: SelectedClient | null,
  invoice: Pick<Invoice, 'clientCardId'>,
): ClientCard | null {
  const card = cardOf(client);
  return card?.clientCardId === invoice.clientCardId ? card : null;
}

const DAY = 24 * 60 * 60 * 1000;

/** Whole days from today to the birthday in that year; the 29th of February falls on the 28th in a common year. */
function daysToBirthday(today: Date, year: number, month: number, day: number): number {
  const lastOfMonth = new Date(Date.UTC(year, month, 0)).getUTCDate();
  const birthday = Date.UTC(year, month - 1, Math.min(day, lastOfMonth));
  return (birthday - Date.UTC(today.getFullYear(), today.getMonth(), today.getDate())) / DAY;
}

/**
 * Whether the client's birthday discounts hold today. `birthValidBefore` counts the days after the birthday and
 * `birthValidAfter` those before it: that is how the back office fills them.
 */
export function isClientBirthdayActive(client: ClientCard, today: Date): boolean {
  const parts = /^(\d{4})-(\d\d)-(\d\d)/.exec(client.birthDate ?? '');
  if (!parts) return false;
  const year = today.getFullYear();
  return [year - 1, year, year + 1].some((candidate) => {
    const days = daysToBirthday(today, candidate, Number(parts[2]), Number(parts[3]));
    return days === 0 || (days < 0 ? (client.birthValidBefore ?? 0) >= -days : (client.birthValidAfter ?? 0) >= days);
  });
}

/** The number by which a company's bills are paid. */
export const getClientReferenceNo = ({ attributes }: BusinessClient): string =>
  attributes?.find(({ attributeCode }) => attributeCode === 'transferclient_referenceno')?.textValue ?? '';

/** Both names, or the one that is known. */
export const fullName = ({ firstName, lastName }: Pick<ClientCard, 'firstName' | 'lastName'>): string =>
  [firstName, lastName].filter(Boolean).join(' ');

const ALLOWED_CLIENT_CARD_USE_TYPES: readonly number[] = [
  ClientCardUseType.DiscountCard,
  ClientCardUseType.DiscountPayCard,
  ClientCardUseType.BonusCard,
  ClientCardUseType.CreditCard,
];

/** A card that the back office gives no type counts as one that may be used. */
export const isUsableHere = ({ cardUseType }: Pick<ClientCard, 'cardUseType'>): boolean =>
  cardUseType === null || cardUseType === undefined || ALLOWED_CLIENT_CARD_USE_TYPES.includes(cardUseType);
