import { setHostApi } from '@/core/platform/hostApi';
import { store } from '@/core/store/holder';
import { checkForWindowsUpdate } from '@/features/updates/operations';
import type { HostApi } from '../../desktop/bridge/hostApi';

type Updater = HostApi['autoUpdater'];

/** Whatever else is asked of the host never comes back. */
const silence: object = new Proxy(() => silence, { get: () => silence });

/** As the desktop host does on Windows, which alone offers its updates: the till looks for one and finds it. */
export async function findUpdate(version: string): Promise<void> {
  const nothing = async (): Promise<void> => {};
  let tellFound: Parameters<Updater['onUpdateAvailable']>[0] = () => {};
  const autoUpdater = {
    removeAllListeners: () => {},
    onUpdateAvailable(listener: typeof tellFound) {
      tellFound = listener;
    },
    onUpdateNotAvailable: () => {},
    onUpdateDownloaded: () => {},
    onUpdateError: () => {},
    checkForUpdates: nothing,
    quitAndInstall: nothing,
  };
  setHostApi({ platform: 'win32', autoUpdater, hardware: silence } as unknown as HostApi);
  await store.dispatch(checkForWindowsUpdate(true));
  tellFound({ version } as never);
}
