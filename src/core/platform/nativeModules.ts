/**
 * What makers of payment devices deliver for handhelds, by the names of their modules. Whoever speaks with one says here
 * what it can do:
 *
 *   declare module '@/core/platform/nativeModules' { interface NativeModules { ZiinaSdkModule: PaymentSdk } }
 *
 *   const initialize = nativeModule('ZiinaSdkModule')?.operations.initialize;
 */
// biome-ignore lint/suspicious/noEmptyInterface: every module is added by the side that speaks with it
export interface NativeModules {}

export interface NativeModule<Operations> {
  readonly constants: Readonly<Record<string, unknown>>;
  /** All answer with a promise. A shell that is older than this page may lack some. */
  readonly operations: Readonly<Partial<Operations>>;
  /** Gives the function that stops listening. */
  listen: (event: string, handler: (payload: never) => void) => () => void;
}

declare global {
  /** Filled by a handheld's shell before the page's first script. */
  var tillNativeModules: { readonly [Name in keyof NativeModules]?: NativeModule<NativeModules[Name]> } | undefined;
}

/** Nothing on the desktop, in a plain browser, and on devices that lack the maker's hardware. */
export const nativeModule = <Name extends keyof NativeModules>(
  name: Name,
): NativeModule<NativeModules[Name]> | undefined => globalThis.tillNativeModules?.[name];
