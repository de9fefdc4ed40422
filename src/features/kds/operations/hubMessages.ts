/*
 * Turns the hub's messages about the kitchen's orders into `KDS/` actions, one for each action
 * word. Inserts and updates pass the list readers of `loads` first; the ids of deleted orders go
 * on as they came.
 */
import { byActionWord } from '@/core/hub/byActionWord';
import type { KdsRowUpdate } from '../types';
import type { KitchenOrders } from './loads';
import { readKitchenOrders, readRowUpdates } from './loads';

type Content = KitchenOrders & KdsRowUpdate[] & number & number[];

/** What was sent to the kitchen, and what it made of it. */
export const handleKDSChange = byActionWord<Content>({
  insert: (content) => ({ type: 'KDS/SOCKET_KDS_INSERT', ...readKitchenOrders(content) }),
  update: (content) => ({ type: 'KDS/SOCKET_UPDATE_ORDER_ROW', kdsOrderRows: readRowUpdates(content, 'KDS') }),
  delete: (orderId) => ({ type: 'KDS/SOCKET_KDS_DELETE', orderId }),
  deletebyids: (orderIds) => ({ type: 'KDS/SOCKET_KDS_DELETE_MULTIPLE', orderIds }),
});
