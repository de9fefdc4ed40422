import { useCallback, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { useIdCardReader } from '@/features/devices/readers/useIdCardReader';
import { selectRights } from '@/features/waiter/selectors';
import { findByScannedCode } from '../operations/scannedPass';
import type { ClientReader } from '../reading/ClientReaders';
import { ClientReaders } from '../reading/ClientReaders';
import type { ClientOnCard } from '../reading/readClientFromCard';
import { useHasCardReader, useHasOwnReader } from '../reading/useCardReading';
import { ClientSearchField } from '../search/ClientSearchField';
import { ClientSearchList } from '../search/ClientSearchList';
import { ClientSearchResultRow } from '../search/ClientSearchResultRow';
import type { FoundClient } from '../search/searchClients';
import { searchAllClients } from '../search/searchClients';
import { useClientCardSearch } from '../search/useClientCardSearch';
import { useClientSelection } from '../useClientSelection';

interface ClientSearchPageProps {
  invoiceNo: number;
  onClose: () => void;
  /** Opened only to scan a card: without a code nothing is left to do here. */
  startsWithCamera?: boolean;
  /** Missing where no clients can be made. */
  onCreateClient?: (card?: ClientOnCard) => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  page: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[30],
    minHeight: 0,
    padding: `${sizing.spacing[40]}px ${sizing.spacing[30]}px ${sizing.spacing[30]}px`,
    background: colors.backgroundColors.body,
  },
  row: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[20] },
  title: { flex: 1 },
  field: { flex: '1 1 220px' },
  list: { display: 'flex', flex: 1, flexDirection: 'column', minHeight: 0 },
}));

/** Finds the client of a bill: typed, scanned or read from a card. */
export function ClientSearchPage({ invoiceNo, onClose, startsWithCamera, onCreateClient }: ClientSearchPageProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const search = useClientCardSearch<FoundClient>(searchAllClients);
  const rights = useSelector(selectRights);
  const maySearch = !!rights.FindClientByName;
  const isOnline = useSelector((state) => state.offline.online);
  const hasReader = useHasCardReader();
  const hasCamera = useHasCamera();
  const [using, setUsing] = useState<ClientReader | null>(startsWithCamera ? 'camera' : null);
  const [isForCameraOnly, setForCameraOnly] = useState(!!startsWithCamera);
  const { choose, take, isRunning, question } = useClientSelection(invoiceNo);
  // A card that is put into its reader needs no press.
  useIdCardReader({ enabled: useHasOwnReader() && !using, onCardRead: () => setUsing('reader') });
  const create = rights.AddOrChangeClient ? onCreateClient : undefined;
  const endIf = useCallback((isJoined: boolean) => void (isJoined && onClose()), [onClose]);
  const renderClient = useCallback(
    (client: FoundClient) => (
      <ClientSearchResultRow client={client} onSelect={(chosen) => void choose(chosen).then(endIf)} />
    ),
    [choose, endIf],
  );
  const endReading = (isGivenUp: boolean): void => {
    setUsing(null);
    setForCameraOnly(false);
    if (isGivenUp && isForCameraOnly) onClose();
  };
  return (
    <FadeModal visible onDismiss={onClose}>
      <div className={styles.page} aria-busy={isRunning} data-testid="clientSearchPage">
        <div className={styles.row}>
          <RoundIconButton icon="arrow-back" label="labels.button.back" onPress={onClose} />
          <TranslatedText as="h1" type="title" size="xl" value="labels.clients.searchClient" style={styles.title} />
          {isRunning && <Spinner />}
          {create && (
            <Button
              type="secondary"
              leftIcon="person-add-alt"
              label="labels.clients.addNewClient"
              disabled={!isOnline}
              onPress={() => create()}
            />
          )}
        </div>
        <div className={styles.row}>
          {maySearch && <ClientSearchField search={search} style={styles.field} autoFocus={!startsWithCamera} />}
          {hasCamera && (
            <Button
              type="secondary"
              leftIcon="qr-code-scanner"
              label="labels.scanWithCamera"
              disabled={!isOnline}
              onPress={() => setUsing('camera')}
            />
          )}
          {hasReader && (
            <Button
              type="secondary"
              leftIcon="card-account-details-outline"
              label="labels.clients.readIdCard"
              disabled={!isOnline}
              onPress={() => setUsing('reader')}
            />
          )}
        </div>
        {maySearch && (
          <div className={styles.list}>
            <ClientSearchList search={search} renderClient={renderClient} />
          </div>
        )}
        {!maySearch && !hasReader && !hasCamera && (
          <TranslatedText textAlign="start" value="labels.clients.canNotAddClientInAnyWay" accent="error" />
        )}
      </div>
      <ClientReaders
        using={using}
        find={(code) => dispatch(findByScannedCode(code))}
        onFound={(card) => take(card).then(endIf)}
        onEnd={endReading}
        onCreateNewClient={create}
      />
      {question}
    </FadeModal>
  );
}
