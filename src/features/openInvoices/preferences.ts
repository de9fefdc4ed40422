/*
 * Holds the preferences of the bill list in memory and keeps a copy on the device as JSON. The
 * store starts with the usual values, takes over what was kept, and from then on writes the whole
 * record at each change. Components read it through the hook, other code through listPreferences
 * and setListPreferences.
 */
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { addPosLog } from '@/core/log/appLogger';
import { keyValueStore } from '@/core/platform/keyValueStore';
import { perStore } from '@/core/store/holder';
import { ShowVxUsersInvoicesFilter } from './rules/listing';
import type { ListPreferences } from './types';

const NAME = '@VornexPOS:openInvoicesStore';

const usual: ListPreferences = {
  invoicesSortDirection: 'desc',
  withoutTablePosition: 'first',
  showInvoicesStatistics: false,
  showVxUsersInvoicesFilter: ShowVxUsersInvoicesFilter.All,
};

/**
 * The kept values are merged in, so a field that an older record lacks keeps its usual value. Text
 * that is not valid JSON rejects and ends in the log of the caller.
 */
async function readBack(store: { setState: (kept: Partial<ListPreferences>) => void }): Promise<void> {
  const text = await keyValueStore.get(NAME);
  if (text) store.setState(JSON.parse(text));
}

const preferences = perStore(() => {
  const store = createStore<ListPreferences>(() => usual);
  readBack(store)
    .catch((error) => addPosLog(`The preferences of the open invoices were not read: ${error}`))
    .finally(() => {
      // Subscribing only after the reading keeps the values just read from being written straight
      // back. It happens after a failed reading as well, so later changes are still kept.
      store.subscribe((now) => {
        // When writing fails, the change still holds in memory.
        keyValueStore.set(NAME, JSON.stringify(now)).catch((error) => {
          void addPosLog(`The preferences of the open invoices were not kept: ${error}`);
        });
      });
    });
  return store;
});

/** They change one at a time, at once, and outlive a log-out. */
export const useOpenInvoicesStore = <R>(selector: (preferences: ListPreferences) => R): R =>
  useStore(preferences(), selector);

export const listPreferences = (): ListPreferences => preferences().getState();

export const setListPreferences = (change: Partial<ListPreferences>): void => preferences().setState(change);
