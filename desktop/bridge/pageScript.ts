import { createDesktopShim } from './desktopShim';
import { createHostApi } from './hostApi';
import type { PageValues } from './hostLink';
import { createPageLink } from './pageLink';

/** Laid around this script by the host. */
declare const bridge: PageValues;

declare global {
  /** Given to the window by the shell; only this script keeps it. */
  var sendToHost: ((text: string) => void) | undefined;
  /** Called by the shell. */
  var receiveFromHost: ((text: string) => void) | undefined;
}

const send = globalThis.sendToHost;
if (send) {
  const { key, launchUrl, environment, ...values } = bridge;
  const link = createPageLink(key, send);
  delete globalThis.sendToHost;
  Object.defineProperty(globalThis, 'receiveFromHost', { value: link.receive });
  Object.assign(globalThis, {
    hostApi: createHostApi(link, values),
    desktopShim: createDesktopShim(link, launchUrl),
    tillEnvironment: environment,
  });
}
