import { addPosErrorLog } from '@/core/log/appLogger';
import type { ClientCard } from '@/features/clients/types';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { ReadClientCardModal } from './ReadClientCardModal';
import type { ClientOnCard } from './readClientFromCard';

export type ClientReader = 'camera' | 'reader';

interface ClientReadersProps {
  using: ClientReader | null;
  /** Whose card or code it is; whoever looks tells the user why there is nobody. */
  find: (code: string) => Promise<ClientCard>;
  onFound: (card: ClientCard) => unknown;
  /** It is put away; `isGivenUp` when nothing was read. */
  onEnd: (isGivenUp: boolean) => void;
  /** Missing where no clients can be made. */
  onCreateNewClient?: (card: ClientOnCard) => void;
}

/** What a client's card is held to, as long as it is in use: the camera, or the reader for identity cards. */
export function ClientReaders({ using, find, onFound, onEnd, onCreateNewClient }: ClientReadersProps) {
  const hasCamera = useHasCamera();
  const scan = (code: string): void => {
    onEnd(false);
    // Guests show all sorts of codes that lead to the web.
    if (!code || code.includes('https')) return;
    find(code).then(onFound, (error) => addPosErrorLog(`Error on search for client card with barcode scan: ${error}`));
  };
  return (
    <>
      {hasCamera && (
        <BarcodeScannerModal
          open={using === 'camera'}
          onClose={() => onEnd(true)}
          onScan={scan}
          isAutoCloseNeeded={false}
        />
      )}
      {using === 'reader' && (
        <ReadClientCardModal
          onCancel={() => onEnd(true)}
          onFound={(card) => {
            onEnd(false);
            return onFound(card);
          }}
          onCreateNewClient={onCreateNewClient}
        />
      )}
    </>
  );
}
