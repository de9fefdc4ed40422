/** What a message that was pushed to this till is about. */
export const NotificationCategory = { kds: 'kds', sharedOrders: 'sharedOrders' } as const;

/** A message in the till's own list, which handhelds without a status bar of their own show. */
export interface PushNotification {
  /** When it came, in whole seconds: two of one second share it. */
  id: number;
  title: string;
  message: string;
  /** All that was pushed: a press on the message needs it. */
  metadata: Record<string, unknown>;
}

export interface PushNotificationsState {
  notifications: PushNotification[];
}

declare module '@/core/store/actions' {
  interface Actions {
    'Notifications/ADD_NOTIFICATION': { payload: PushNotification };
    'Notifications/REMOVE_NOTIFICATION': { payload: { id: number } };
    'Notifications/CLEAR_ALL': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    pushNotifications: PushNotificationsState;
  }
}
