import { perStore } from '@/core/store/holder';

const counts = perStore(() => ({ ended: 0, wiped: 0 }));

export interface LoginMark {
  /** The login of that moment has ended: its tokens are gone, and an answer may bring no new ones. */
  hasEnded(): boolean;
  /** The till was emptied for another company: an answer to a question from before belongs to nobody here. */
  isWiped(): boolean;
}

export function markLogin(): LoginMark {
  const now = counts();
  const { ended, wiped } = now;
  return { hasEnded: () => now.ended !== ended, isWiped: () => now.wiped !== wiped };
}

export function noteLoginEnded(wiped: boolean): void {
  counts().ended += 1;
  if (wiped) counts().wiped += 1;
}
