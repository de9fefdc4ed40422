/*
 * Makes the actions for the list of messages; making the one that adds also plays the sound.
 */
import { playNotificationSound } from './operations/sound';
import type { PushNotification } from './types';

export function addNotification(payload: PushNotification) {
  // Not awaited. Without options it also ends repeats under way.
  void playNotificationSound();
  return { type: 'Notifications/ADD_NOTIFICATION', payload } as const;
}

export const removeNotification = (id: number) =>
  ({ type: 'Notifications/REMOVE_NOTIFICATION', payload: { id } }) as const;

export const clearAllNotifications = () => ({ type: 'Notifications/CLEAR_ALL' }) as const;
