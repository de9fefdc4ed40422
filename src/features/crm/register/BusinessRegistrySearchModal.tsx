/*
 * Lets the user search companies by name and hands the chosen one to the parent as client fields.
 * The field and the list share one `search` object, which asks `searchRegister`. Choosing a
 * company runs `fieldsOf` under a run guard: it loads the details, joins them with the row of the
 * search and gives the result to `onCompanySelect`. The modal doesn't close itself after that; the
 * parent has to stop rendering it.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { Spinner } from '@/components/small/Spinner';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { ClientSearchField } from '../search/ClientSearchField';
import { ClientSearchList } from '../search/ClientSearchList';
import { useSearch } from '../search/useClientCardSearch';
import type { RegisteredCompany } from './businessRegister';
import { loadBusinessRegistryCompanyDetails, searchRegister } from './businessRegister';
import { mapBusinessRegistryCompanyToTransferClient } from './mapCompany';

/** The register answers no shorter questions. */
const SHORTEST_NAME = 3;

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30], height: 'min(60vh, 560px)' },
}));

const keyOf = ({ company_id }: RegisteredCompany): string => `${company_id}`;

/** All that can be found out about a company; the user hears when it is only what the search told. */
async function fieldsOf(company: RegisteredCompany): Promise<Record<string, string>> {
  // A failed request becomes null, the same as an answer without a company, so both lead to the
  // warning and to fields from the search row alone. That way a failure here doesn't cost the user
  // the choice.
  const details = await loadBusinessRegistryCompanyDetails(`${company.reg_code ?? ''}`).catch((error) => {
    void addPosErrorLog(`Error loading business registry company details: ${messageOf(error)}`);
    return null;
  });
  if (!details) showToaster('labels.clients.businessRegistryDetailsFailed', { type: 'warning' });
  // This runs outside of any component, so the countries come straight from the store, as they are
  // once the details have been waited for.
  return mapBusinessRegistryCompanyToTransferClient(details, company, store.getState().clientCards.countries);
}

interface BusinessRegistrySearchModalProps {
  onClose: () => void;
  /** Gets the fields of a business client. */
  onCompanySelect: (fields: Record<string, string>) => void;
}

/** Looks a new company up in the national register, so that nobody has to type it. It is there while it is open. */
export function BusinessRegistrySearchModal({ onClose, onCompanySelect }: BusinessRegistrySearchModalProps) {
  const styles = useStyles();
  const search = useSearch(searchRegister, keyOf, { shortest: SHORTEST_NAME });
  const { run, isRunning } = useRunGuard();
  // Tells which row gets the spinner. It is not reset after a run, so it means something only
  // together with `isRunning`.
  const [chosen, setChosen] = useState<number | null>(null);
  // The request for the details is not aborted when the modal goes away. This flag keeps its late
  // answer from filling in a form after the user has closed the search.
  const isOpen = useRef(true);
  useEffect(() => {
    // Set again here and not only in `useRef`, because React's StrictMode runs the cleanup and the
    // effect once more on the same ref in development. Without this the flag would stay false and
    // no choice would reach the parent.
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  const renderCompany = useCallback(
    (company: RegisteredCompany) => (
      <SelectableListItem
        title={company.name}
        subtitle={company.legal_address ?? undefined}
        icon="business-outline"
        disabled={isRunning}
        hideUnselectedMarker
        customRightIconRenderer={() => isRunning && company.company_id === chosen && <Spinner />}
        onSelect={() => {
          setChosen(company.company_id);
          void run(async () => {
            const fields = await fieldsOf(company);
            if (isOpen.current) onCompanySelect(fields);
          });
        }}
        testID="registered-company"
      />
    ),
    [run, isRunning, chosen, onCompanySelect],
  );
  return (
    <ConfirmModal
      visible
      title="labels.clients.businessRegistrySearchTitle"
      scrollContent={false}
      onClose={onClose}
      testID="businessRegistrySearchModal"
    >
      <div className={styles.content}>
        <ClientSearchField search={search} label="labels.clients.newFields.companyName" />
        <ClientSearchList
          search={search}
          renderClient={renderCompany}
          hint="labels.clients.enterCompanyNameToSearch"
          none="labels.clients.noCompaniesFoundInBusinessRegistry"
          failed="labels.clients.businessRegistrySearchFailed"
        />
      </div>
    </ConfirmModal>
  );
}
