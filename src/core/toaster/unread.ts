import { createReducer, withFields } from '@/core/store/reducer';
import type { Toaster, UnreadMessagesState } from './types';

const initial: UnreadMessagesState = { list: [] };

const isSame = (a: Toaster, b: Toaster): boolean =>
  a.about === b.about && (a.about !== undefined || (a.message === b.message && a.subMessage === b.subMessage));

/** Said again, it stands there once. */
export const withoutSame = (toasts: readonly Toaster[], toast: Toaster): Toaster[] =>
  toasts.filter((each) => !toast.untilRead || !isSame(each, toast));

/** The messages that nobody may miss, for the disk: after a restart they are on the screen again. */
export const unreadMessagesReducer = createReducer(initial, {
  TOASTER_APPEAR: (state, { toast }) =>
    toast.untilRead ? withFields(state, { list: [...withoutSame(state.list, toast), toast] }) : state,
  CLEAR_TOASTER: (state, { id }) =>
    state.list.some((toast) => toast.id === id)
      ? withFields(state, { list: state.list.filter((toast) => toast.id !== id) })
      : state,
});
