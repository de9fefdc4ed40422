/** Some systems let a page reach the shop's own network only when the user agrees. */
export interface LocalNetworkPrivacy {
  /** Asks the user when nobody has; answers whether it is allowed. */
  request(): Promise<boolean>;
  openSettings(): void;
}

/** Nothing where nobody needs to be asked: on the desktop, on Android and on older handhelds. */
export const localNetworkPrivacy = (): LocalNetworkPrivacy | null => globalThis.tillShell?.localNetworkPrivacy ?? null;
