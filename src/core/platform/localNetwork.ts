/** Some systems let a page reach the shop's own network only when the user agrees. */
export interface LocalNetworkPrivacy {
  /** Asks the user when nobody has; answers whether it is allowed. */
  request(): Promise<boolean>;
  openSettings(): void;
}

let privacy: LocalNetworkPrivacy | null = null;

/** Nothing where nobody needs to be asked: on the desktop, on Android and on older handhelds. */
export const localNetworkPrivacy = (): LocalNetworkPrivacy | null => privacy;

/** For a handheld's shell. */
export function setLocalNetworkPrivacy(given: LocalNetworkPrivacy | null): void {
  privacy = given;
}
