import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { clearToaster, showToaster } from '@/core/toaster/toaster';
import type { PlainTranslationKey } from '@/translations/key';

/** Why nobody was let in, neither the device nor its user: a text of ours, or the back office's own as it came. */
export type Refusal = { key: PlainTranslationKey } | { text: string };

const FAILURE = { type: 'error', icon: 'lock-alert-outline', placement: 'top' } as const;

const shown = perStore((): { id: string | null } => ({ id: null }));

export function tellRefusal(reason: Refusal): void {
  shown().id =
    'text' in reason
      ? showToaster(reason.text, { ...FAILURE, disableTranslate: true })
      : showToaster(reason.key, FAILURE);
}

/** A new attempt begins: what was wrong with the last one no longer counts. */
export const takeBackRefusal = (): ThunkAction => (dispatch) => {
  const { id } = shown();
  if (id) dispatch(clearToaster(id));
  shown().id = null;
};
