import dayjs from 'dayjs';
import { messageOf, officeSaidNo, statusOf } from '@/core/api/errors';
import { GDPR_UNANSWERED } from '@/core/constants/codes';
import { ClientCardUseType } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { convertTransferClientToClient } from '@/features/clients/actions';
import { requestClientCard, requestTransferClient } from '@/features/clients/operations/readClients';
import { fullName } from '@/features/clients/rules/client';
import type { BusinessClient, ClientCard, SelectedClient } from '@/features/clients/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { createNewBusinessClient, createNewClientCardRequest, joinNew } from '../operations/saveClient';
import { searchCompanies } from '../search/searchClients';
import type { FormRecord } from './fieldValues';
import type { ClientType } from './useClientFields';

const { DiscountCard, DiscountPayCard, CreditCard } = ClientCardUseType;

/** What a new client begins with, as the shop has set it. */
export function newClient(type: ClientType, { config, clientCards, discounts }: RootState): FormRecord {
  if (type === 'business') {
    const usual = discounts.discounts.find(({ isDefaultForBusinessClients }) => isDefaultForBusinessClients);
    return usual ? { discountId: usual.discountId } : {};
  }
  const { loyalValidMonths, loyalFirstName, loyalLastName, loyalCardType } = config.loyalCustomerConfig;
  const months = loyalValidMonths?.intValue ?? 0;
  const today = dayjs().startOf('day');
  const kind = loyalCardType?.intValue ?? DiscountCard;
  return {
    firstName: loyalFirstName?.textValue ?? '',
    lastName: loyalLastName?.textValue ?? '',
    cardUseType: ([DiscountCard, DiscountPayCard, CreditCard] as number[]).includes(kind) ? kind : DiscountCard,
    clientLoyaltyDiscounts: clientCards.defaultDiscounts,
    termsAccepted: GDPR_UNANSWERED,
    useValidityPeriod: months > 0,
    startTime: months > 0 ? today.format() : '',
    endTime: months > 0 ? today.add(months, 'month').format() : '',
  };
}

const sameText = (a: unknown, b: unknown): boolean =>
  `${a ?? ''}`.trim().toLowerCase() === `${b ?? ''}`.trim().toLowerCase();

/** Whether a client whose making wasn't answered is there: nobody, or undefined where that can't be told. */
async function findMade(type: ClientType, data: FormRecord): Promise<SelectedClient | null | undefined> {
  if (type === 'business') {
    const { transferClientName: name, transferClientBusinessCode: code } = data;
    const found = await searchCompanies(`${name ?? ''}`, 1, new AbortController().signal);
    const made = found.find(
      (company) => sameText(company.transferClientName, name) && sameText(company.transferClientBusinessCode, code),
    );
    // The list doesn't tell everything, such as the company's prices.
    const whole = made && (await requestTransferClient(made.transferClientId));
    return whole ? convertTransferClientToClient(whole) : null;
  }
  const { card: cardNo, identificationCode } = data as Partial<ClientCard>;
  if (!cardNo?.trim() && !identificationCode?.trim()) return undefined;
  return requestClientCard({ cardNo, identificationCode });
}

const make =
  (type: ClientType, data: FormRecord, invoiceNo: number): ThunkAction<Promise<unknown>> =>
  (dispatch, getState) => {
    if (type === 'business') return dispatch(createNewBusinessClient(data as Partial<BusinessClient>, { invoiceNo }));
    const creatorVxUserId = selectActiveWaiter(getState())?.vxUserId ?? 0;
    return dispatch(createNewClientCardRequest({ ...data, creatorVxUserId } as Partial<ClientCard>, { invoiceNo }));
  };

function tellFailure(error: unknown): void {
  void addPosErrorLog(`Something went wrong during creating client card, error: ${messageOf(error)}`);
  const isTaken = statusOf(error) === 409;
  const message = isTaken ? 'labels.clients.duplicateCardErr' : 'labels.clients.createClientCardSubmitError';
  showToaster(message, { type: 'error' });
}

/**
 * A browser that lost the line repeats a request by itself, and the second one is refused for the card that the first one
 * has made.
 */
async function findOwnCard(error: unknown, type: ClientType, data: FormRecord): Promise<SelectedClient | null> {
  if (statusOf(error) !== 409 || type !== 'private') return null;
  const holder = await findMade(type, data).catch(() => null);
  const isSame =
    holder?.clientCardId && sameText(fullName(holder), fullName(data as Partial<ClientCard> as ClientCard));
  return isSame ? holder : null;
}

/** How the tries before have ended: without an answer the client may be there. */
export interface Tries {
  isUnsure: boolean;
  isWarned: boolean;
}

export const newTries = (): Tries => ({ isUnsure: false, isWarned: false });

/** Makes a client once, also when the answer to the first try was lost. True when the client is there. */
export const createClientOnce =
  (tries: Tries, type: ClientType, data: FormRecord, invoiceNo: number): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    try {
      const made = tries.isUnsure && !tries.isWarned ? await findMade(type, data) : null;
      if (made === undefined) {
        tries.isWarned = true;
        showToaster('labels.clients.mayBeThere', { type: 'warning', duration: 10_000 });
        return false;
      }
      if (made) dispatch(joinNew(made, { invoiceNo }, true));
      else await dispatch(make(type, data, invoiceNo));
      return true;
    } catch (error) {
      const own = await findOwnCard(error, type, data);
      if (own) {
        dispatch(joinNew(own, { invoiceNo }, true));
        return true;
      }
      if (!officeSaidNo(error)) Object.assign(tries, { isUnsure: true, isWarned: false });
      tellFailure(error);
      return false;
    }
  };
