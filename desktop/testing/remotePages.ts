import { once } from 'node:events';
import type { ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { readBody } from '../files/webRequest';

interface Command {
  id: number;
  name: string;
  args: unknown[];
}

/** One of the till's windows, from afar: calls what its page holds by name. */
export type RemotePage = <T = unknown>(name: string, ...args: unknown[]) => Promise<T>;

/**
 * The pages of a host under test ask here what to do: nobody else can get at them. Like the back office, it sends no
 * headers for pages of other origins.
 */
export async function startRemotePages() {
  const waiting = new Map<string, ServerResponse>();
  /** The page that each window showed last, and those that have gone: their last question may come late. */
  const pages = new Map<string, string>();
  const gone = new Set<string>();
  const commands = new Map<string, Command[]>();
  const answers = new Map<number, (answer: { value?: unknown; error?: string }) => void>();
  let count = 0;

  const hand = (window: string): void => {
    const [response, queue] = [waiting.get(window), commands.get(window)];
    if (!response || !queue?.length) return;
    waiting.delete(window);
    response.end(JSON.stringify(queue.shift()));
  };

  const server = createServer(async (request, response) => {
    const url = new URL(request.url ?? '/', 'http://test');
    if (url.pathname === '/next') {
      const { window = '', page = '' } = Object.fromEntries(url.searchParams);
      if (gone.has(page)) return;
      pages.set(window, page);
      waiting.set(window, response);
      hand(window);
    } else if (request.method === 'POST') {
      const id = Number(url.searchParams.get('id'));
      answers.get(id)?.(JSON.parse((await readBody(request)).toString('utf8')));
      response.end();
    } else response.writeHead(405).end();
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');

  const page =
    (window: 'main' | 'guest'): RemotePage =>
    async (name, ...args) => {
      count += 1;
      const command = { id: count, name, args };
      const answered = new Promise<{ value?: unknown; error?: string }>((resolve) => answers.set(command.id, resolve));
      commands.set(window, [...(commands.get(window) ?? []), command]);
      hand(window);
      const { value, error } = await answered;
      if (error !== undefined) throw new Error(error);
      return value as never;
    };

  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    main: page('main'),
    guest: page('guest'),
    /** The window's page has gone: whatever is asked of the window from now on is for the next one. */
    forget: (window: 'main' | 'guest') => {
      gone.add(pages.get(window) ?? '');
      waiting.delete(window);
    },
    close: () => {
      server.closeAllConnections();
      server.close();
    },
  };
}
