/**
 * What core asks of the features, what a feature asks of one that stands above it, and what may not be there to ask: the
 * host's folders, or the page of a bill. What stands on a floor below is imported (see features/floors.ts). The asking side
 * declares the service, `app/services.ts` answers it:
 *
 *   declare module '@/core/services' { interface OptionalServices { callTMS: () => Promise<unknown> } }
 *
 *   await service('callTMS')?.();
 */

/** Always answered: the type check fails as long as `app/services.ts` lacks one of them. */
// biome-ignore lint/suspicious/noEmptyInterface: every service is added by the side that asks for it
export interface Services {}

/** May be missing: who asks leaves the step out, or hides the button that leads to it. */
// biome-ignore lint/suspicious/noEmptyInterface: every service is added by the side that asks for it
export interface OptionalServices {}

type AllServices = Services & OptionalServices;

const provided = new Map<keyof AllServices, unknown>();

/** Gives the function that takes it back again. */
export function provideService<N extends keyof AllServices>(name: N, run: AllServices[N]): () => void {
  provided.set(name, run);
  return () => {
    if (provided.get(name) === run) provided.delete(name);
  };
}

export function service<N extends keyof Services>(name: N): Services[N];
export function service<N extends keyof OptionalServices>(name: N): OptionalServices[N] | undefined;
export function service(name: keyof AllServices): unknown {
  return provided.get(name);
}
