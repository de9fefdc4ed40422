import { communicate } from '@/core/api/communicate';
import { messageOf, statusOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { showToaster } from '@/core/toaster/toaster';
import type { ClientUseBan } from '@/features/clients/rules/useBan';
import {
  ClientCardUseBannedError,
  getClientUseBanFromUseError,
  getClientUseBanMessageParams,
  isClientUseBannedError,
} from '@/features/clients/rules/useBan';

/** The guest waits at the till meanwhile. */
const LONGEST_WAIT = 5000;

export function refuseBanned(ban: ClientUseBan | null): never {
  if (!ban) showToaster('labels.clients.clientCardUseBannedNoDates', { type: 'error' });
  else {
    const i18nOptions = getClientUseBanMessageParams(ban);
    showToaster('labels.clients.clientCardUseBanned', { type: 'error', i18nOptions });
  }
  throw new ClientCardUseBannedError();
}

/** Tells the back office that a card is used. Only a card that still has to rest is refused; else the guest goes first. */
export async function recordClientCardUse(clientCardId: number): Promise<void> {
  try {
    const url = `ClientCards/${clientCardId}/Use`;
    const options = { timeout: LONGEST_WAIT };
    await communicate({ url, version: 'v2', method: 'post', options, disableLogging: true, isStatusEnough: true });
  } catch (error) {
    if (isClientUseBannedError(error)) refuseBanned(getClientUseBanFromUseError(error));
    const reason = statusOf(error) ?? messageOf(error);
    void addPosErrorLog(`recordClientCardUse: client=${clientCardId} failed (${reason}), adding without it`);
  }
}
