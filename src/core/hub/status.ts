/*
 * Keeps the hub's status and its last device count in the store; closing resets both to offline
 * and 0, the other actions change one field each.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import type { SocketStatus, SocketStatusState } from './types';

const initial: SocketStatusState = { status: 'offline', connected: 0 };

export const socketStatusReducer = createReducer(initial, {
  SOCKET_STATUS: (state, { status }) => withFields(state, { status }),
  CONNECTED_SOCKETS: (state, { count }) => withFields(state, { connected: count }),
  CLOSE_SOCKET_CONNECTION: () => initial,
});

export const socketStatusMessage = (status: SocketStatus) => ({ type: 'SOCKET_STATUS', status }) as const;
