import { useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { requestClientCard, requestTransferClient } from '@/features/clients/operations/readClients';
import { isClientTransferClient } from '@/features/clients/rules/client';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import type { BusinessClient, ClientCard, ClientFieldDefinition, SelectedClient } from '@/features/clients/types';
import { updateBusinessClientRequest, updateClientCardRequest } from '../operations/saveClient';
import type { FormRecord } from './fieldValues';
import { refusalOf, withChanges } from './fieldValues';
import { useClientFields } from './useClientFields';

/** As the back office has them now: saved, an older copy would undo what others have changed. */
async function readAgain(client: SelectedClient): Promise<ClientCard | BusinessClient> {
  const now = isClientTransferClient(client)
    ? await requestTransferClient(client.transferClientId)
    : await requestClientCard({ clientCardId: client.clientCardId ?? 0 });
  if (!now) throw new Error('The client is gone');
  return now;
}

/** What a form for the client would show. */
export const recordOf = (client: SelectedClient | null): FormRecord => ({
  ...(isClientTransferClient(client) ? client.transferClient : client),
});

export interface ClientEditing {
  /** Missing while nothing is edited. */
  record: FormRecord | null;
  fields: readonly ClientFieldDefinition[];
  isRunning: boolean;
  begin: () => void;
  change: (fields: FormRecord) => void;
  save: () => void;
  end: () => void;
}

/** Changes a client's own data. */
export function useClientEditing(client: SelectedClient | null): ClientEditing {
  const dispatch = useDispatch();
  const { run, isRunning } = useRunGuard();
  const [record, setRecord] = useState<FormRecord | null>(null);
  const [opened, setOpened] = useState<FormRecord>({});
  const maySeeAll = useSelector(selectMaySeePersonalData);
  const fields = useClientFields(
    isClientTransferClient(client) ? 'business' : 'private',
    record ?? recordOf(client),
    !maySeeAll,
  );
  return {
    record,
    fields,
    isRunning,
    begin() {
      if (!client) return;
      run(async () => {
        const now = { ...(await readAgain(client)) };
        setOpened(now);
        setRecord(now);
      }).catch((error) => {
        void addPosErrorLog(`A client was not read again: ${error}`);
        showToaster('labels.clients.searchFailed', { type: 'error' });
      });
    },
    change: (fields) => setRecord((held) => ({ ...held, ...fields })),
    save() {
      if (!record || !client) return;
      const refusal = refusalOf(fields, record);
      if (refusal) {
        showToaster(refusal, { type: 'error', disableTranslate: true });
        return;
      }
      run(async () => {
        // The form may have stood open for long.
        const now = await readAgain(client).catch((error) => {
          showToaster('labels.clients.clientCardUpdateFailed', { type: 'error' });
          throw error;
        });
        const changed: unknown = withChanges({ ...now }, record, opened);
        const areDiscountsChanged = record.clientLoyaltyDiscounts !== opened.clientLoyaltyDiscounts;
        if (isClientTransferClient(client)) await dispatch(updateBusinessClientRequest(changed as BusinessClient));
        else await dispatch(updateClientCardRequest(changed as ClientCard, { areDiscountsChanged }));
        setRecord(null);
      }).catch((error) => addPosErrorLog(`Updating client card failed: ${error}`));
    },
    end: () => setRecord(null),
  };
}
