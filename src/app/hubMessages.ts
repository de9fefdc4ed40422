import type { HubListener } from '@/core/hub/types';
import { handleInvoiceChange, handleInvoiceRowChange } from '@/features/billing/operations/hubMessages';
import { handleKDSChange } from '@/features/kds/operations/hubMessages';
import { handleReceiptChange } from '@/features/printing/otherPos/receive';
import { handleShiftChange } from '@/features/shifts/operations/hubMessages';
import { handleSharedOrderChange } from '@/features/webOrders/operations/hubMessages';

/** What this till listens to. Changed products come with the next load of data. */
export const hubListeners: readonly HubListener[] = [
  { event: 'invoice', handle: handleInvoiceChange },
  { event: 'InvoiceRow', handle: handleInvoiceRowChange },
  { event: 'SharedOrder', handle: handleSharedOrderChange },
  { event: 'shift', handle: handleShiftChange },
  { event: 'KDS', handle: handleKDSChange },
  { event: 'Receipt', handle: handleReceiptChange },
  {
    event: 'Connected',
    handle: (message) => ({ type: 'CONNECTED_SOCKETS', count: Number(message?.content ?? message) || 0 }),
  },
];
