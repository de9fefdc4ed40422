import { byActionWord } from '@/core/hub/byActionWord';
import type { KdsOrder, KdsOrderRow } from '../types';

type Content = { kdsOrders?: KdsOrder[] | null; kdsOrderRows?: KdsOrderRow[] | null } & KdsOrderRow[] &
  number &
  number[];

/** What was sent to the kitchen, and what it made of it. */
export const handleKDSChange = byActionWord<Content>({
  insert: ({ kdsOrders, kdsOrderRows }) => ({
    type: 'KDS/SOCKET_KDS_INSERT',
    kdsOrders: kdsOrders ?? [],
    kdsOrderRows: kdsOrderRows ?? [],
  }),
  update: (kdsOrderRows) => ({ type: 'KDS/SOCKET_UPDATE_ORDER_ROW', kdsOrderRows }),
  delete: (orderId) => ({ type: 'KDS/SOCKET_KDS_DELETE', orderId }),
  deletebyids: (orderIds) => ({ type: 'KDS/SOCKET_KDS_DELETE_MULTIPLE', orderIds }),
});
