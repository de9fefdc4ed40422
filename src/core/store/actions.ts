import type { ThunkAction } from './thunk';

/**
 * Every action of the till, by its type, with the fields it carries. Each feature adds its own in its types.ts:
 *
 *   declare module '@/core/store/actions' {
 *     interface Actions { 'Invoice/RECALCULATE_SUM': { invoiceNo: number; invoiceSum: number } }
 *   }
 */
export interface Actions {
  LOG_OUT: { vxUserId?: number };
}

export type ActionType = keyof Actions;

/** What an action may carry beside its own fields; `offline` makes it a queued write. */
export interface ActionMeta {
  offline?: import('@/core/outbox/types').OfflineDescription;
  transaction?: number;
  completed?: boolean;
  success?: boolean;
  offlineAction?: unknown;
}

export type ActionOf<T extends ActionType> = T extends ActionType ? { type: T; meta?: ActionMeta } & Actions[T] : never;
export type AnyAction = ActionOf<ActionType>;

/** Plain actions come back as they are; an asynchronous one (a function) gives its own result. */
export interface Dispatch {
  <T extends ActionType>(action: { type: T; meta?: ActionMeta } & Actions[T]): { type: T } & Actions[T];
  <R>(thunk: ThunkAction<R>): R;
}
