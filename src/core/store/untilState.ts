import { store } from './holder';
import type { RootState } from './state';

/** Settles once the till's state is so; with the signal it stops looking, and never settles. */
export const untilState = (isSo: (state: RootState) => boolean, signal?: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const look = (): void => {
      if (!isSo(store.getState())) return;
      stop();
      resolve();
    };
    const stop = store.subscribe(look);
    signal?.addEventListener('abort', stop);
    look();
  });
