import { useEffect, useRef } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { showToaster } from '@/core/toaster/toaster';
import type { SdkProvider } from '@/features/terminals/sdk/lifecycle';
import { leaveTrial, testConnection } from '@/features/terminals/sdk/trial';
import type { PlainTranslationKey } from '@/translations/key';

interface Trial {
  provider: SdkProvider;
  /** Missing where the maker has no regions. */
  address: string | undefined;
  /** Somebody is changing the device, and it can take cards as far as the till knows. */
  isPossible: boolean;
  failed: PlainTranslationKey;
  /** Hears by which name the maker knows the device; empty while it can't take cards. */
  found: (installationId: string) => void;
}

/** A device is only saved once it has taken up its connection: by itself, and again for each region that is chosen. */
export function useConnectionTrial({ provider, address, isPossible, failed, found }: Trial) {
  const { run, isRunning } = useRunGuard();
  const latest = useRef({ address, tried: undefined as string | undefined });
  latest.current.address = address;

  const test = async (): Promise<boolean> => {
    const tried = address;
    latest.current.tried = tried;
    found('');
    const id = await testConnection(provider, tried).catch((error) => {
      void addPosLog(`Connection test of ${provider}: ${messageOf(error)}`);
      return '';
    });
    // Another region was chosen meanwhile.
    if (latest.current.address === tried) found(id);
    return id !== '';
  };
  const testAloud = async (): Promise<void> => {
    const isReady = await run(test);
    if (isReady) showToaster('labels.settings.terminalConnectionOk', { type: 'success' });
    else if (isReady === false) showToaster(failed, { type: 'danger' });
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each region
  useEffect(() => {
    if (isPossible) void test();
  }, [isPossible, address]);
  useEffect(
    () => () => {
      leaveTrial(latest.current.tried).catch((error) => addPosLog(`After a connection test: ${messageOf(error)}`));
    },
    [],
  );
  return { testAloud, isTesting: isRunning };
}
