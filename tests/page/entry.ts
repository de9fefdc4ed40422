// The till's page with a handle for tests: what no screen offers, or takes too long to press, is done through it.
import { skipWaiting } from './patience';
import '@/app/entry';
import '@/app/till';
import { communicate } from '@/core/api/communicate';
import { downloadData } from '@/core/data/downloadData';
import type { RequestEffect } from '@/core/outbox/types';
import { store } from '@/core/store/holder';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { selectWaiter } from '@/features/login/operations/logIn';
import { everythingKept } from './everythingKept';
import { sell } from './sell';

const handle = {
  state: () => store.getState(),
  /** Binds the till to a cashpoint, as its first screen does. */
  activate: (activationCode: string) => store.dispatch(handleActivate(activationCode)),
  /** Logs a waiter in, as the list of waiters does. */
  logIn: (vxUserId: number, password: string) => store.dispatch(selectWaiter({ vxUserId }, password)),
  /** As the refresh by hand does. */
  loadData: () => store.dispatch(downloadData()),
  sell,
  /** Queues a write, as whatever happens at the counter does. */
  queue(effect: RequestEffect) {
    store.dispatch({ type: 'PRINT_TO_OTHER_POS', meta: { offline: { effect } } } as never);
  },
  ask: (url: string) => communicate({ url }).then(({ status }) => status),
  saved: () => store.saved?.(),
  skipWaiting,
  everythingKept,
};

export type TillHandle = typeof handle;

declare global {
  var till: TillHandle;
}

globalThis.till = handle;
