import { perStore, store } from '@/core/store/holder';
import type { DiskTrouble } from '@/core/store/persistence';
import { clearToaster, showToaster } from '@/core/toaster/toaster';
import { translate } from '@/translations/translate';
import { sayOnSplash } from './firstScreen';

/** Whoever has closed the message works on, but mustn't forget it over a long evening. */
const SAY_AGAIN_AFTER = 300_000;

const never = { id: '', at: Number.NEGATIVE_INFINITY };
const message = perStore(() => ({ said: never }));

function sayThatNothingIsKept(): void {
  const { said } = message();
  const isOnScreen = store.getState().toaster.toasts.some(({ id }) => id === said.id);
  if (isOnScreen || Math.abs(Date.now() - said.at) < SAY_AGAIN_AFTER) return;
  message().said = { id: showToaster('labels.diskTakesNothing', { type: 'error', duration: 0 }), at: Date.now() };
}

function takeBack(): void {
  const { said } = message();
  if (said !== never) store.dispatch(clearToaster(said.id));
  message().said = never;
}

/** What the till can't keep is lost with the next power cut, and only the people at the counter can do something. */
export function tellDiskTrouble(trouble: DiskTrouble | null): void {
  if (trouble === 'reading') sayOnSplash(translate('labels.diskGivesNothing'));
  else if (trouble === 'writing') sayThatNothingIsKept();
  else takeBack();
}
