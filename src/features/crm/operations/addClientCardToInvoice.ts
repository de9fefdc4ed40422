import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { getClientUseBan } from '@/features/clients/rules/useBan';
import type { ClientCard, SelectedClient } from '@/features/clients/types';
import { setting } from '@/features/config/settings';
import type { Invoice } from '@/features/invoice/types';
import { attachClientToInvoice } from './attachClient';
import { checkClient } from './mayJoin';
import { recordClientCardUse, refuseBanned } from './recordClientCardUse';

type BillNo = Pick<Invoice, 'invoiceNo'>;

/** Who is just joining which bill: a second press gets the same answer, and no second use is counted. */
const joining = perStore(() => new Map<string, Promise<void>>());

/** Uses that were counted for a bill which then couldn't take the client. They still have them good. */
const countedUses = perStore(() => new Set<string>());

/** Settles once nobody is on the way to the bill any more: its sum may change until then. Nothing when nobody is. */
export function clientsJoining({ invoiceNo }: BillNo): Promise<unknown> | undefined {
  const underWay = [...joining()].flatMap(([key, run]) => (key.startsWith(`${invoiceNo}:`) ? [run] : []));
  return underWay.length > 0 ? Promise.allSettled(underWay) : undefined;
}

const countUse =
  (card: ClientCard, key: string): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const state = getState();
    const ban = getClientUseBan(card.lastUse, setting(state, 'clientUseBanHours'));
    if (ban) refuseBanned(ban);
    if (!card.clientCardId || !state.offline.online) return;
    await recordClientCardUse(card.clientCardId);
    countedUses().add(key);
  };

const join =
  (client: SelectedClient, { invoiceNo }: BillNo, key: string, isUseKnown: boolean): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const invoice = dispatch(checkClient(client, invoiceNo));
    const isNewCard = !!client.clientCardId && client.clientCardId !== invoice.clientCardId;
    if (isNewCard && !isUseKnown && !countedUses().has(key)) {
      await dispatch(countUse(client, key));
      // The guest may have begun to pay meanwhile.
      dispatch(checkClient(client, invoiceNo));
    }
    countedUses().delete(key);
    dispatch(attachClientToInvoice(client, { invoiceNo }));
  };

/**
 * Puts a client on a bill, or rejects: with `RefusedClient` the user knows why. `isUseKnown` for a card that was only just
 * made, which nobody has to wait for.
 */
export const addClientCardToInvoice =
  (client: SelectedClient, { invoiceNo }: BillNo, isUseKnown = false): ThunkAction<Promise<void>> =>
  (dispatch) => {
    const who = client.clientCardId ? `${client.clientCardId}` : `company ${client.transferClientId}`;
    const key = `${invoiceNo}:${who}`;
    const running = joining().get(key);
    if (running) return running;
    const run = dispatch(join(client, { invoiceNo }, key, isUseKnown)).finally(() => joining().delete(key));
    joining().set(key, run);
    return run;
  };
