/*
 * Checks that preferences survive a restart, which is played by holding a new store over the same
 * Map.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { listPreferences, setListPreferences } from './preferences';

afterEach(() => holdStore(null));

test('a device lists its bills tomorrow as somebody chose today', async () => {
  const disk = new Map<string, string>();
  // The new store object makes the preferences start afresh, and the call to listPreferences sets
  // off their reading.
  const start = (): void => {
    holdStore({} as Store);
    setKeyValueEntries(memoryEntries(disk));
    listPreferences();
  };
  start();
  // Changes are written only once the first reading has ended, so the choice is repeated until one
  // reaches the disk.
  await vi.waitFor(() => {
    setListPreferences({ invoicesSortDirection: 'asc', showInvoicesStatistics: true });
    expect(disk.size).toBe(1);
  });
  start();
  // The reading is asynchronous, so right after the start the usual order still applies.
  expect(listPreferences().invoicesSortDirection).toBe('desc');
  await vi.waitFor(() =>
    expect(listPreferences()).toMatchObject({ invoicesSortDirection: 'asc', withoutTablePosition: 'first' }),
  );
});
