import type { HubListener } from '@/core/hub/types';

/** What the messages of each event become, in the order in which the hub is told what this till listens to. */
export const hubListeners: readonly HubListener[] = [
  {
    event: 'Connected',
    handle: (message) => ({ type: 'CONNECTED_SOCKETS', count: Number(message?.content ?? message) || 0 }),
  },
];
