import type { HostLink } from './hostApi';
import type { HostMessage } from './wire';
import { fromWire, toWire } from './wire';

interface Waiting {
  resolve(value: unknown): void;
  reject(error: Error): void;
}

export interface PageLink extends HostLink {
  /** Takes what the host says. */
  receive(text: string): void;
}

/** The page's end of the bridge: `send` brings a text to the host. */
export function createPageLink(key: string, send: (text: string) => void): PageLink {
  // An answer may come late, to a page that has been loaded anew since.
  const page = crypto.randomUUID();
  const waiting = new Map<string, Waiting>();
  const listeners = new Map<string, Set<(payload: never) => void>>();
  let count = 0;

  const settle = (message: Extract<HostMessage, { reply: string }>): void => {
    const request = waiting.get(message.reply);
    waiting.delete(message.reply);
    if ('failure' in message) request?.reject(new Error(message.failure));
    else request?.resolve(message.value);
  };

  return {
    request: (channel, ...args) =>
      new Promise((resolve, reject) => {
        count += 1;
        const id = `${page}/${count}`;
        waiting.set(id, { resolve: resolve as Waiting['resolve'], reject });
        send(toWire({ key, id, channel, args }));
      }),
    listen(event, listener) {
      const added = listeners.get(event) ?? new Set();
      listeners.set(event, added.add(listener));
      return () => void added.delete(listener);
    },
    removeAll: (event) => void listeners.get(event)?.clear(),
    receive(text) {
      const message = fromWire<HostMessage>(text);
      if ('reply' in message) settle(message);
      else for (const listener of [...(listeners.get(message.event) ?? [])]) listener(message.payload as never);
    },
  };
}
