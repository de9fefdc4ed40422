/*
 * A dialog that searches for a company and hands the chosen one to its caller. One search object
 * from useClientCardSearch feeds both the field and the list, so what is typed in the one shows in
 * the other, and the list draws each hit through renderClient. A pick goes through the run guard
 * to onClientSelect. Nothing here closes the dialog after a pick: that is up to the caller.
 */
import { useCallback } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { BusinessClient } from '@/features/clients/types';
import { ClientSearchField } from './search/ClientSearchField';
import { ClientSearchList } from './search/ClientSearchList';
import { ClientSearchResultRow } from './search/ClientSearchResultRow';
import type { FoundClient } from './search/searchClients';
import { searchCompanies } from './search/searchClients';
import { useClientCardSearch } from './search/useClientCardSearch';

interface BusinessClientSearchModalProps {
  onClose: () => void;
  /**
   * May be asynchronous: the guard's promise is awaited for failures alone, and what comes back is
   * not used.
   */
  onClientSelect: (company: BusinessClient) => unknown;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30], height: 'min(60vh, 560px)' },
}));

/** Looks for a company. It is there while it is open. */
export function BusinessClientSearchModal({ onClose, onClientSelect }: BusinessClientSearchModalProps) {
  const styles = useStyles();
  const search = useClientCardSearch(searchCompanies);
  const { run } = useRunGuard();
  const renderClient = useCallback(
    (client: FoundClient) => (
      <ClientSearchResultRow
        isNarrow
        client={client}
        onSelect={(company) => {
          // The cast rests on the search above, which is given searchCompanies and nothing else. A
          // failed pick is only logged, and the dialog stays open for another.
          run(() => onClientSelect(company as BusinessClient)).catch((error) => {
            void addPosErrorLog(`The company that was chosen could not be taken: ${error}`);
          });
        }}
      />
    ),
    [run, onClientSelect],
  );
  return (
    <ConfirmModal
      visible
      title="labels.clients.businessClient"
      scrollContent={false}
      onClose={onClose}
      testID="businessClientSearchModal"
    >
      <div className={styles.content}>
        <ClientSearchField search={search} />
        <ClientSearchList
          search={search}
          renderClient={renderClient}
          hint="labels.clients.enterSearchKeywordTransfer"
          none="labels.clients.noBusinessClientsFound"
        />
      </div>
    </ConfirmModal>
  );
}
