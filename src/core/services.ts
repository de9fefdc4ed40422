/**
 * What one feature may ask of another without importing it: because they would form a ring, or because the other one
 * is not part of this till. The asking side declares the service in its types.ts, `app/services.ts` provides it:
 *
 *   declare module '@/core/services' { interface Services { printKitchenOrder: (order: KitchenOrder) => Promise<void> } }
 *
 *   await service('printKitchenOrder')?.(order);
 */
// biome-ignore lint/suspicious/noEmptyInterface: every service is added by the side that asks for it
export interface Services {}

const provided = new Map<keyof Services, unknown>();

/** Gives the function that takes it back again. */
export function provideService<N extends keyof Services>(name: N, run: Services[N]): () => void {
  provided.set(name, run);
  return () => {
    if (provided.get(name) === run) provided.delete(name);
  };
}

/** Nothing when no feature provides it: the caller leaves the step out, or hides the button that leads to it. */
export function service<N extends keyof Services>(name: N): Services[N] | undefined {
  return provided.get(name) as Services[N] | undefined;
}
