import { byActionWord } from '@/core/hub/byActionWord';
import type { KdsOrderRow } from '../types';
import type { KitchenOrders } from './loads';
import { readKitchenOrders, readKitchenRows } from './loads';

type Content = KitchenOrders & KdsOrderRow[] & number & number[];

/** What was sent to the kitchen, and what it made of it. */
export const handleKDSChange = byActionWord<Content>({
  insert: (content) => ({ type: 'KDS/SOCKET_KDS_INSERT', ...readKitchenOrders(content) }),
  update: (content) => ({ type: 'KDS/SOCKET_UPDATE_ORDER_ROW', kdsOrderRows: readKitchenRows(content, 'KDS') }),
  delete: (orderId) => ({ type: 'KDS/SOCKET_KDS_DELETE', orderId }),
  deletebyids: (orderIds) => ({ type: 'KDS/SOCKET_KDS_DELETE_MULTIPLE', orderIds }),
});
