import { redirect } from '@/core/navigation/redirect';
import { NotificationCategory } from '../types';

const screens = new Map<unknown, string>([
  [NotificationCategory.kds, 'KDS'],
  [NotificationCategory.sharedOrders, 'WebOrders'],
]);

/** A press on a message leads to what it is about. */
export const openNotification = (category: unknown) => redirect(screens.get(category) ?? null);
