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
