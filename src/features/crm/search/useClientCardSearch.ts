/*
 * Ties a client search to the life of a component: its state is read through the store hook, so
 * changes redraw, and unmounting stops the timer and the running request.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { ClientSearch, Search, SearchOptions, SearchState } from './createClientSearch';
import { createClientSearch } from './createClientSearch';
import type { FoundClient } from './searchClients';
import { keyOfClient } from './searchClients';

export type ShownSearch<Found> = Omit<ClientSearch<Found>, 'state' | 'stop'> & SearchState<Found>;

/** A search of its own for each screen. */
export function useSearch<Found>(
  search: Search<Found>,
  keyOf: (found: Found) => string,
  options?: SearchOptions<Found>,
): ShownSearch<Found> {
  // Created from the first render's arguments; later ones are not taken up. The operations keep
  // their identity, so effects can depend on them.
  const [{ state, stop, ...operations }] = useState(() => createClientSearch(search, keyOf, options));
  useEffect(() => stop, [stop]);
  return { ...useStore(state), ...operations };
}

export const useClientCardSearch = <Found extends FoundClient>(
  search: Search<Found>,
  options?: SearchOptions<Found>,
): ShownSearch<Found> => useSearch(search, keyOfClient, options);
