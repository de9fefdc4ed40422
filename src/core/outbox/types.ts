import type { ActionOf, ActionType } from '@/core/store/actions';

/** A request that waits in the outbox until the back office has it. */
export interface RequestEffect {
  url: string;
  method: string;
  body?: unknown;
  toasterMessageSuccess?: string;
  toasterMessageFail?: string;
  /** Called with the answer's data; it doesn't survive a restart. */
  callback?: (data: unknown, effect: RequestEffect) => void;
}

/** Sends the bill as it stands when its turn comes, so one entry a bill carries every later change. */
export interface InvoiceSubmitEffect {
  invoiceSubmit: true;
  invoiceNo: number;
  headerOnly?: boolean;
  printKitchenReceipt?: boolean;
}

export interface DataReloadEffect {
  isDataReload: true;
}

/** Puts `action` in the place of the queued entry with that number. */
export interface QueueEditEffect {
  transactionId: number;
  action: QueuedAction;
}

export type OfflineEffect = RequestEffect | InvoiceSubmitEffect | DataReloadEffect | QueueEditEffect;

/** What makes an action a queued write: `meta.offline`. */
export interface OfflineDescription {
  effect: OfflineEffect;
  commit?: { type: ActionType } & Record<string, unknown>;
  rollback?: { type: ActionType } & Record<string, unknown>;
  urgent?: boolean;
}

export type QueuedAction = ActionOf<ActionType> & {
  meta: { offline: OfflineDescription; transaction: number };
  retries?: number;
};

export interface OutboxState {
  /** In the order in which they were queued; one that fails goes to the end. */
  outbox: QueuedAction[];
  /** The number of the last queued action. */
  lastTransaction: number;
  /** The back office answers and the hub is connected: the outbox may send. */
  online: boolean;
  busy: boolean;
  /** The number of the entry under way: it is no longer waiting, and nothing takes its place. */
  sending: number | null;
  retryScheduled: boolean;
  /** Waits since the last entry was done with. */
  retryCount: number;
  netInfo: unknown;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Offline/STATUS_CHANGED': { payload: { online: boolean; netInfo?: unknown } };
    'Offline/BUSY': { payload: { busy: boolean; transaction?: number } };
    'Offline/SCHEDULE_RETRY': { payload: { delay: number } };
    'Offline/COMPLETE_RETRY': object;
    'Offline/SEND': object;
    'Offline/RESET_STATE': object;
    'Offline/DEFAULT_COMMIT': { payload?: unknown };
    'Offline/DEFAULT_ROLLBACK': { payload?: unknown };
    'Offline/ERROR': { payload?: unknown };
    'Support/EDIT_ITEM_IN_QUEUE': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    offline: OutboxState;
  }
}
