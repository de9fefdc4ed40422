import { useCallback, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useLatest } from '@/components/hooks/useLatest';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import type { ClientCard } from '@/features/clients/types';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { selectRights } from '@/features/waiter/selectors';
import { searchAndAddCardByIdCodeOrCardNo } from './operations/findCard';
import type { ClientReader } from './reading/ClientReaders';
import { ClientReaders } from './reading/ClientReaders';
import { useHasCardReader } from './reading/useCardReading';
import { ClientSearchField } from './search/ClientSearchField';
import { ClientSearchList } from './search/ClientSearchList';
import { ClientSearchResultRow } from './search/ClientSearchResultRow';
import type { FoundClient } from './search/searchClients';
import { isCompany, searchClientCards } from './search/searchClients';
import { useClientCardSearch } from './search/useClientCardSearch';

interface ClientCardSearchModalProps {
  /** `isByHand` when the client was picked from a list, not read from a card. */
  onClientSelect: (client: ClientCard, isByHand: boolean) => unknown;
  selectedClientId?: number | null;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', flex: 1, gap: sizing.spacing[30], minWidth: 0 },
  entry: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[20] },
  field: { flex: '1 1 200px' },
}));

/** Finds somebody with a card: typed, scanned or read. It stands in the dialog of whoever needs them. */
export function ClientCardSearchModal({ onClientSelect, selectedClientId }: ClientCardSearchModalProps) {
  const styles = useStyles();
  const search = useClientCardSearch(searchClientCards, { isWanted: (client) => !isCompany(client) });
  const maySearch = useSelector((state) => !!selectRights(state).FindClientByName);
  const isOnline = useSelector((state) => state.offline.online);
  const hasReader = useHasCardReader();
  const hasCamera = useHasCamera();
  const [using, setUsing] = useState<ClientReader | null>(null);
  const { run, isRunning } = useRunGuard();
  const latest = useLatest(onClientSelect);
  const choose = useCallback(
    async (client: ClientCard, isByHand: boolean): Promise<void> => {
      await run(() => latest.current(client, isByHand)).catch((error) => {
        void addPosErrorLog(`The client who was chosen could not be taken: ${error}`);
      });
    },
    [run, latest],
  );
  const renderClient = useCallback(
    (client: FoundClient) => (
      <ClientSearchResultRow
        isNarrow
        client={client}
        isSelected={(client as ClientCard).clientCardId === selectedClientId}
        onSelect={(chosen) => void choose(chosen as ClientCard, true)}
      />
    ),
    [choose, selectedClientId],
  );
  if (!maySearch && !hasReader) {
    return <TranslatedText textAlign="start" value="labels.clients.canNotAddClientInAnyWay" accent="error" />;
  }
  return (
    <div className={styles.view} aria-busy={isRunning}>
      <div className={styles.entry}>
        {maySearch && <ClientSearchField search={search} style={styles.field} />}
        {maySearch && hasCamera && (
          <RoundIconButton
            icon="barcode-scan"
            label="labels.scanWithCamera"
            disabled={!isOnline}
            onPress={() => setUsing('camera')}
          />
        )}
        {hasReader && (
          <Button
            type="secondary"
            leftIcon="payment"
            label="labels.clients.readIdCard"
            loading={isRunning}
            disabled={!isOnline}
            onPress={() => setUsing('reader')}
          />
        )}
      </div>
      {maySearch && <ClientSearchList search={search} renderClient={renderClient} />}
      <ClientReaders
        using={using}
        find={searchAndAddCardByIdCodeOrCardNo}
        onFound={(card) => choose(card, false)}
        onEnd={() => setUsing(null)}
      />
    </div>
  );
}
