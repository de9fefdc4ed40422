import { envConfig } from '@/core/constants/environment';
import { setLogPlace } from '@/core/log/appLogger';
import type { LogFiles } from '@/core/log/LogFiles';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { createRootReducer } from '@/core/store/rootReducer';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startBackOffice } from '../../../backoffice/server';
import { middlewares } from '../middlewares';
import { reducers } from '../reducers';

/** For tills whose diary nobody reads. */
export const noLogFiles = {
  folder: 'logs',
  exists: async () => true,
  stat: async () => ({ size: 0 }),
  readDir: async () => [],
  appendFile: async () => {},
} as Partial<LogFiles> as LogFiles;

export interface StartedTill {
  office: RunningBackOffice;
  till: Store;
  stop: () => Promise<void>;
}

/** A till bound to the demo's first cashpoint, online, with a back office of its own that it reaches over HTTP. */
export async function startTill(): Promise<StartedTill> {
  const office = await startBackOffice();
  envConfig.API = office.address;
  const till = createStore(createRootReducer(reducers), middlewares);
  holdStore(till);
  setKeyValueEntries(memoryEntries(new Map()));
  setLogPlace({ files: noLogFiles, describeDevice: async () => ({}) });
  await till.dispatch(handleActivate('1111-2222-3333'));
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  return {
    office,
    till,
    async stop() {
      holdStore(null);
      await office.stop();
    },
  };
}
