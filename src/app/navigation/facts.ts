import type { RootState } from '@/core/store/state';

/** What the menu will ask of features that are still to be built. Their entries don't show before that. */
interface ComingFacts {
  isPosPauseEnabled: (state: RootState) => boolean;
  pausedPosCount: (state: RootState) => number;
  hasCardTerminal: (state: RootState) => boolean;
}

export const facts: Partial<ComingFacts> = {};
