import { createReducer, withFields } from '@/core/store/reducer';
import type { Toaster, UnreadMessagesState } from './types';

const initial: UnreadMessagesState = { list: [] };

/** Said again, it stands there once. */
export const withoutSame = (toasts: readonly Toaster[], { message, subMessage, untilRead }: Toaster): Toaster[] =>
  toasts.filter((each) => !untilRead || each.message !== message || each.subMessage !== subMessage);

/** The messages that nobody may miss, for the disk: after a restart they are on the screen again. */
export const unreadMessagesReducer = createReducer(initial, {
  TOASTER_APPEAR: (state, { toast }) =>
    toast.untilRead ? withFields(state, { list: [...withoutSame(state.list, toast), toast] }) : state,
  CLEAR_TOASTER: (state, { id }) =>
    state.list.some((toast) => toast.id === id)
      ? withFields(state, { list: state.list.filter((toast) => toast.id !== id) })
      : state,
});
