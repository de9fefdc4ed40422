import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import type { TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';

const SHOWN_FOR = 10_000;

const place = perStore((): { timer: TimerId | null } => ({ timer: null }));

const clearEstWatWarningToaster = () => ({ type: 'Toaster/CLEAR_EST_VAT_WARNING' }) as const;
/** Hides the warning, and keeps it from coming back until the data are refreshed. */
export const muteEstVatChangeToaster = () => ({ type: 'Toaster/MUTE_EST_VAT_WARNING' }) as const;
export const unMuteEstVatChangeToaster = () => ({ type: 'Toaster/UN_MUTE_EST_VAT_WARNING' }) as const;

/** A product still has last year's rate. The warning stays until ten seconds after the last such row. */
export const showEstVatChangeWarning = (): ThunkAction => (dispatch, getState) => {
  if (getState().toaster.estVatChangeWarningMuted) return;
  dispatch({ type: 'Toaster/SHOW_EST_VAT_WARNING' });
  const waiting = place();
  systemClock.clearTimeout(waiting.timer);
  waiting.timer = systemClock.setTimeout(() => dispatch(clearEstWatWarningToaster()), SHOWN_FOR);
};
