import { describeError } from '../describeError';
import type { ShellWindow } from '../shell/shell';
import type { HostValues } from './hostApi';
import type { EventName, Events } from './requests';
import type { AskingPage, RequestTable } from './requestTable';
import type { HostMessage, RequestMessage } from './wire';
import { fromWire, toWire } from './wire';

/** What the page finds before its first script runs. */
export interface PageValues extends HostValues {
  /** Proves that a message comes from the bridge's own script; new at each start. */
  key: string;
  launchUrl: string | null;
  /** Overrides of the page's build settings. */
  environment: object;
}

/** Only the till's own page gets to know the key, and only as the whole of its window. */
export const bridgeScript = (script: string, origin: string, values: PageValues): string =>
  `if (top === self && location.origin === ${JSON.stringify(origin)}) ((bridge) => {${script}\n})(${JSON.stringify(values)});`;

const post = (window: ShellWindow, message: HostMessage): void => {
  if (!window.isDestroyed) window.post(toWire(message));
};

export const sendEvent = <E extends EventName>(window: ShellWindow, event: E, payload: Events[E]): void =>
  post(window, { event, payload });

async function reply(
  table: RequestTable,
  { id, channel, args }: RequestMessage,
  page: AskingPage,
): Promise<HostMessage> {
  try {
    return { reply: id, value: await table.answer(channel, args, page) };
  } catch (error) {
    return { reply: id, failure: describeError(error) };
  }
}

/** Takes what a window says. Each request gets one answer; what doesn't know the key gets none. */
export function listenToPages(table: RequestTable, key: string): (window: ShellWindow, text: string) => void {
  return (window, text) => {
    const request = fromWire<RequestMessage>(text);
    if (request.key !== key) return;
    const page: AskingPage = { send: (event, payload) => sendEvent(window, event, payload) };
    reply(table, request, page)
      .then((message) => post(window, message))
      .catch((error) => console.error(`${request.channel}:`, error));
  };
}
