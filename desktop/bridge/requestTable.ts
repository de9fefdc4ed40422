import { describeError } from '../describeError';
import type { Arguments, Channel, EventName, Events, Reply } from './requests';

/** The page that asked; what is said to a page that has gone is lost. */
export interface AskingPage {
  send<E extends EventName>(event: E, payload: Events[E]): void;
}

export type Handler<C extends Channel> = (args: Arguments<C>, page: AskingPage) => Reply<C> | Promise<Reply<C>>;

const refused = (error: string) => ({ success: false, error });

/** These never reject: the page reads `success`. */
const RECORD_STYLE: [channels: string, failure: (text: string) => unknown][] = [
  ['hardware:comScale:readWeight', refused],
  ['hardware:terminal:', refused],
  ['hardware:idCardReader:', refused],
  ['hardware:distanceReader:', refused],
  ['hardware:hotellinx:', (message) => ({ success: false, error: { kind: 'connect', afterSend: false, message } })],
  ['nodeFetch:', (error) => ({ success: false, status: 0, error })],
];

/** Who answers the page on which channel. */
export class RequestTable {
  private readonly handlers = new Map<string, Handler<never>>();

  handle<C extends Channel>(channel: C, handler: Handler<C>): void {
    if (this.handlers.has(channel)) throw new Error(`${channel} is answered already`);
    this.handlers.set(channel, handler as Handler<never>);
  }

  /** Always settles; rejects with the text that the page shows. */
  async answer(channel: string, args: unknown[], page: AskingPage): Promise<unknown> {
    try {
      const handler = this.handlers.get(channel);
      if (!handler) throw new Error(`Not available: ${channel}`);
      return await handler(args as never, page);
    } catch (error) {
      const style = RECORD_STYLE.find(([channels]) => channel.startsWith(channels));
      if (!style) throw error;
      return style[1](describeError(error));
    }
  }
}
