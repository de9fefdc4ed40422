import { createReducer, withFields } from '@/core/store/reducer';
import type { ToasterState } from './types';
import { withoutSame } from './unread';

const initial: ToasterState = { toasts: [], estVatChangeWarningVisible: false, estVatChangeWarningMuted: false };

export const toasterReducer = createReducer(initial, {
  TOASTER_APPEAR: (state, { toast }) => ({ ...state, toasts: [...withoutSame(state.toasts, toast), toast] }),
  'persist/REHYDRATE': (state, { payload: { unreadMessages } }) =>
    unreadMessages?.list.length ? { ...state, toasts: [...state.toasts, ...unreadMessages.list] } : state,
  CLEAR_TOASTER: (state, { id }) => {
    const left = state.toasts.filter((toast) => toast.id !== id);
    return left.length === state.toasts.length ? state : { ...state, toasts: left };
  },
  'Toaster/SHOW_EST_VAT_WARNING': (state) => withFields(state, { estVatChangeWarningVisible: true }),
  'Toaster/CLEAR_EST_VAT_WARNING': (state) => withFields(state, { estVatChangeWarningVisible: false }),
  'Toaster/MUTE_EST_VAT_WARNING': (state) =>
    withFields(state, { estVatChangeWarningVisible: false, estVatChangeWarningMuted: true }),
  'Toaster/UN_MUTE_EST_VAT_WARNING': (state) => withFields(state, { estVatChangeWarningMuted: false }),
});
