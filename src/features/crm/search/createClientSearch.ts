import type { StoreApi } from 'zustand/vanilla';
import { createStore } from 'zustand/vanilla';
import { wasAborted } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { latest } from '@/core/utils/latest';

export const CLIENTCARDS_PER_PAGE = 50;

/** Whoever types goes on typing. */
const PAUSE = 400;

export type Search<Found> = (query: string, page: number, signal: AbortSignal) => Promise<Found[]>;

export interface SearchState<Found> {
  text: string;
  found: readonly Found[];
  pages: number;
  /** 'failed' is no answer: the client may well exist. */
  status: 'idle' | 'searching' | 'failed' | 'answered';
  hasMore: boolean;
}

export interface ClientSearch<Found> {
  state: StoreApi<SearchState<Found>>;
  keyOf: (found: Found) => string;
  type(text: string): void;
  /** The next page; nothing while one is on its way. */
  goOn(): void;
  tryAgain(): void;
  stop(): void;
}

export interface SearchOptions<Found> {
  /** Nothing is asked with fewer letters. */
  shortest?: number;
  /** The back office may answer more than was asked for. A page that was full with the others still has a next one. */
  isWanted?: (found: Found) => boolean;
}

/** Only what was typed last is answered, however late the answers before it come. */
export function createClientSearch<Found>(
  search: Search<Found>,
  keyOf: (found: Found) => string,
  { shortest = 1, isWanted = () => true }: SearchOptions<Found> = {},
): ClientSearch<Found> {
  const nothing: SearchState<Found> = { text: '', found: [], pages: 0, status: 'idle', hasMore: false };
  const state = createStore(() => nothing);
  const starts = latest();
  let request = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;

  const end = (): void => {
    clearTimeout(timer);
    request.abort();
    request = new AbortController();
  };

  const ask = async (): Promise<void> => {
    end();
    const isLatest = starts();
    const { text, found, pages } = state.getState();
    state.setState({ status: 'searching' });
    try {
      const page = await search(text.trim(), pages + 1, request.signal);
      if (!isLatest()) return;
      // Somebody who was added meanwhile moves the others onto the next page.
      const known = new Set(found.map(keyOf));
      const more = page.filter((each) => isWanted(each) && !known.has(keyOf(each)));
      const hasMore = page.length === CLIENTCARDS_PER_PAGE;
      state.setState({ found: [...found, ...more], pages: pages + 1, status: 'answered', hasMore });
    } catch (error) {
      if (!isLatest() || wasAborted(error)) return;
      void addPosErrorLog(`Clients were not searched: ${error}`);
      state.setState({ status: 'failed' });
    }
  };

  return {
    state,
    keyOf,
    type(text) {
      end();
      starts();
      const isTooShort = text.trim().length < shortest;
      state.setState({ ...nothing, text, status: isTooShort ? 'idle' : 'searching' });
      if (!isTooShort) timer = setTimeout(() => void ask(), PAUSE);
    },
    goOn() {
      const { status, hasMore } = state.getState();
      if (status === 'answered' && hasMore) void ask();
    },
    tryAgain: () => void ask(),
    stop() {
      end();
      starts();
    },
  };
}
