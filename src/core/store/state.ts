/**
 * The whole state, slice by slice. Each slice's owner adds its own in its types.ts:
 *
 *   declare module '@/core/store/state' { interface RootState { invoices: InvoicesState } }
 *
 * The table of reducers in `app/` must then have one for it, or the type check fails.
 */
// biome-ignore lint/suspicious/noEmptyInterface: every slice is added by its owner
export interface RootState {}

export type SliceName = keyof RootState;
