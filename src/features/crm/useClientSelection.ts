/*
 * Puts a found client on an invoice and reports the outcome as a boolean. `choose` and `take` both
 * build a thunk and hand it to `join`, which logs the choice, dispatches the thunk inside the run
 * guard and turns a failure into false. A client from a list is read again first, while a card
 * that was just read goes straight on. Only cards are given `ask`, so the question for the terms
 * can come up for them but not for a company.
 */
import type { ReactNode } from 'react';
import { useCallback } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { convertTransferClientToClient } from '@/features/clients/actions';
import { requestClientCard, requestTransferClient } from '@/features/clients/operations/readClients';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import type { ClientCard } from '@/features/clients/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { addClientCardToInvoice } from './operations/addClientCardToInvoice';
import type { AskTerms } from './operations/selectClientCardForInvoice';
import { selectClientCardForInvoice } from './operations/selectClientCardForInvoice';
import type { FoundClient } from './search/searchClients';
import { isCompany } from './search/searchClients';
import { useTermsQuestion } from './terms/useTermsQuestion';

const logChoice =
  (client: FoundClient, invoice: number): ThunkAction =>
  (dispatch) => {
    // A company is logged by its transferClientId, anybody else by clientCardId; a missing id is
    // logged as 0.
    const actionSum = (isCompany(client) ? client.transferClientId : client.clientCardId) ?? 0;
    const fields = { description: 'Loyal client selected manually', actionSum, invoice };
    dispatch(addLog(composeLog(PosAction.manualSelectionOfClientCard, fields)));
  };

/** Who stands in a list may have changed since: the bill gets them as they are now. */
const joinAsTheyAre =
  (client: FoundClient, invoiceNo: number, ask: AskTerms): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (isCompany(client)) {
      const company = await requestTransferClient(client.transferClientId);
      // Not a RefusedClient, so `join` shows the general message for it.
      if (!company) throw new Error('The company is gone');
      await dispatch(addClientCardToInvoice(convertTransferClientToClient(company), { invoiceNo }));
      return;
    }
    const card = await requestClientCard({ clientCardId: client.clientCardId ?? 0 });
    if (!card) throw new Error('Client not found');
    await dispatch(selectClientCardForInvoice(card, { invoiceNo }, ask));
  };

export interface ClientSelection {
  /** Somebody from a list. True once they are on the bill; else the user knows why not. */
  choose: (client: FoundClient) => Promise<boolean>;
  /** Somebody whose card was just read. */
  take: (card: ClientCard) => Promise<boolean>;
  isRunning: boolean;
  /** The question for the terms, to be drawn. */
  question: ReactNode;
}

/** Puts clients on a bill, one at a time. */
export function useClientSelection(invoiceNo: number): ClientSelection {
  // `question` has to be drawn by the caller: without it a thunk that awaits `ask` would wait with
  // nothing on the screen.
  const dispatch = useDispatch();
  const { run, isRunning } = useRunGuard();
  const { ask, question } = useTermsQuestion();
  const join = useCallback(
    async (client: FoundClient, joining: ThunkAction<Promise<void>>): Promise<boolean> => {
      const joined = await run(async () => {
        // Logged before the attempt, so a choice that fails is in the log as well.
        dispatch(logChoice(client, invoiceNo));
        try {
          await dispatch(joining);
          return true;
        } catch (error) {
          void addPosErrorLog(`Error when selecting client ${error}`);
          // A RefusedClient gets no second message here; whatever else was thrown gets the general
          // toast.
          const isTold = error instanceof RefusedClient;
          if (!isTold) showToaster('labels.clients.clientAddToInvoiceFailed', { type: 'error' });
          return false;
        }
      });
      // A run that gives back nothing counts as not joined.
      return !!joined;
    },
    [dispatch, invoiceNo, run],
  );
  // `joinAsTheyAre` only builds the thunk here. Nothing is read until `join` dispatches it inside
  // the guard.
  const choose = useCallback(
    (client: FoundClient) => join(client, joinAsTheyAre(client, invoiceNo, ask)),
    [join, invoiceNo, ask],
  );
  const take = useCallback(
    (card: ClientCard) => join(card, selectClientCardForInvoice(card, { invoiceNo }, ask)),
    [join, invoiceNo, ask],
  );
  return { choose, take, isRunning, question };
}
