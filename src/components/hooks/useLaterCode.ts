import { useEffect, useState } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { showToaster } from '@/core/toaster/toaster';
import type { LaterCode } from '@/core/utils/laterCode';
import { useLatest } from './useLatest';

/** Nothing until the code has come. Where it can't be fetched the user hears of it, and may open it again. */
export function useLaterCode<Code>(code: LaterCode<Code> | undefined, onFailure?: () => void): Code | undefined {
  const [, setArrived] = useState<LaterCode<Code>>();
  const fail = useLatest(onFailure);
  useEffect(() => {
    if (!code || code.value) return;
    code.fetch().then(
      () => setArrived(code),
      (error) => {
        void addPosErrorLog(`Code for the screen was not fetched: ${error}`);
        showToaster('labels.screenFailed', { type: 'danger' });
        fail.current?.();
      },
    );
  }, [code, fail]);
  return code?.value;
}
