/** Fetches again what changes by the minute, through the outbox: it waits for its turn and for the network. */
export const dataReload = () =>
  ({ type: 'DATA_RELOAD', meta: { offline: { effect: { isDataReload: true } } } }) as const;
