import type { HubListener } from '@/core/hub/types';
import { handleInvoiceChange, handleInvoiceRowChange } from '@/features/billing/operations/hubMessages';
import { handleKDSChange } from '@/features/kds/operations/hubMessages';
import { handleReceiptChange } from '@/features/printing/otherPos/receive';
import { handleShiftChange } from '@/features/shifts/operations/hubMessages';
import { handleSharedOrderChange } from '@/features/webOrders/operations/hubMessages';
import type { TableOf } from './tableOf';

/** What this till listens to, in the order in which the hub is told. */
const EVENTS = ['invoice', 'InvoiceRow', 'product', 'SharedOrder', 'shift', 'KDS', 'Receipt', 'Connected'] as const;
type Coming = 'product';

/** What the messages of each event become. Each feature adds its own, made with `byActionWord`. */
const handlers: TableOf<(typeof EVENTS)[number], HubListener['handle'], Coming> = {
  invoice: handleInvoiceChange,
  InvoiceRow: handleInvoiceRowChange,
  SharedOrder: handleSharedOrderChange,
  shift: handleShiftChange,
  KDS: handleKDSChange,
  Receipt: handleReceiptChange,
  Connected: (message) => ({ type: 'CONNECTED_SOCKETS', count: Number(message?.content ?? message) || 0 }),
};

export const hubListeners: readonly HubListener[] = EVENTS.flatMap((event) => {
  const handle = handlers[event];
  return handle ? { event, handle } : [];
});
