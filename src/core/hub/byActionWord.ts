import { PROBLEMATIC_SOCKET_ACTION } from '@/core/constants/codes';
import type { HubListener, HubMessage } from './types';

type Answer = ReturnType<HubListener['handle']>;
type Words<C> = Record<string, (content: C) => Answer>;

declare module '@/core/store/actions' {
  interface Actions {
    /** A message that the till doesn't understand; nothing acts on it. */
    'Socket/Problem': object;
  }
}

const isPresent = (content: unknown): boolean => {
  if (content === null || content === undefined || content === '') return false;
  return typeof content !== 'object' || Object.keys(content).length > 0;
};

const problem = (): Answer => ({ type: PROBLEMATIC_SOCKET_ACTION });

/**
 * What the messages of one event become, by their word in lower case; `other` takes the words that aren't listed.
 *
 *   export const handleShiftChange = byActionWord<Shift[]>({ close: (payload) => ({ type: 'Socket/SHIFT_DELETED', payload }) }, …);
 */
export const byActionWord =
  <C>(words: Words<C>, other: (content: C) => Answer = problem): HubListener['handle'] =>
  (message: HubMessage | null | undefined) => {
    if (!message?.action) return null;
    if (!isPresent(message.content)) return problem();
    const word = message.action.toLowerCase();
    const handle = Object.hasOwn(words, word) ? words[word] : other;
    return handle?.(message.content as C);
  };
