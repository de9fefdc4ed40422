import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { ClientSearch, Search, SearchState } from './createClientSearch';
import { createClientSearch } from './createClientSearch';
import type { FoundClient } from './searchClients';
import { keyOfClient } from './searchClients';

export type ShownSearch<Found> = Omit<ClientSearch<Found>, 'state' | 'stop'> & SearchState<Found>;

/** A search of its own for each screen. */
export function useClientCardSearch<Found extends FoundClient>(search: Search<Found>): ShownSearch<Found> {
  const [{ state, stop, ...operations }] = useState(() => createClientSearch(search, keyOfClient));
  useEffect(() => stop, [stop]);
  return { ...useStore(state), ...operations };
}
