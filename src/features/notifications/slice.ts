/*
 * Holds the pushed messages in order of arrival, the newest last.
 */
import { createReducer } from '@/core/store/reducer';
import type { PushNotificationsState } from './types';

const initial: PushNotificationsState = { notifications: [] };

export const pushNotificationsReducer = createReducer(initial, {
  'Notifications/ADD_NOTIFICATION': ({ notifications }, { payload }) => ({
    notifications: [...notifications, payload],
  }),
  'Notifications/REMOVE_NOTIFICATION': (state, { payload }) => {
    // Of two messages with the same id the earlier one goes and the other stays. An unknown id
    // gives back the same state object, so nothing counts as changed.
    const place = state.notifications.findIndex(({ id }) => id === payload.id);
    return place < 0 ? state : { notifications: state.notifications.toSpliced(place, 1) };
  },
  'Notifications/CLEAR_ALL': () => initial,
});
