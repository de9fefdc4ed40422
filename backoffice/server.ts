import type { BackOffice } from './backOffice';
import { createBackOffice } from './backOffice';
import { fillDemo } from './demo/demo';
import type { Disturbances } from './disturbances';
import { createDisturbances } from './disturbances';
import { tablesIn } from './folder';
import type { HandledRequest, Readers } from './http';
import { BASE, createApiServer } from './http';
import { listen } from './listen';
import { tillOf } from './routes/access';
import type { HubServer } from './signalr';
import { createHubServer } from './signalr';
import { Tables } from './tables';
import type { Temper } from './temper';
import { EASY } from './temper';

export interface ServerOptions {
  /** Keeps its data there; in memory without one. */
  folder?: string;
  port?: number;
  now?: () => number;
  readers?: Readers;
  /** Fills what the tables lack; the demo restaurant, unless told otherwise. */
  fill?: (tables: Tables) => void;
  /** Where it is stricter, or writes otherwise, than it has to. */
  temper?: Partial<Temper>;
}

export interface RunningBackOffice extends BackOffice {
  /** What a till is given as the back office's address. */
  address: string;
  disturbances: Disturbances;
  hub: Pick<HubServer, 'connections' | 'cut' | 'turn'>;
  /** Every request so far, in the order of the answers. */
  requests: HandledRequest[];
  stop: () => Promise<void>;
}

/** The back office over HTTP and web sockets, on this machine alone. */
export async function startBackOffice(options: ServerOptions = {}): Promise<RunningBackOffice> {
  const { folder, port = 0, now = Date.now, readers = 'whoever asks', fill = (tables) => fillDemo(tables) } = options;
  const temper = { ...EASY, hasNulls: true, isSilent: true, ...options.temper };
  const tables = folder ? tablesIn(folder) : new Tables();
  fill(tables);
  // Nobody is connected to a back office that has just started.
  for (const { cashpointId } of tables.all('shownBills')) tables.remove('shownBills', cashpointId);

  const disturbances = createDisturbances();
  const requests: HandledRequest[] = [];
  const office = createBackOffice({ tables, now, temper, onMessage: (message) => hub.deliver(message) });
  const hub = createHubServer({
    cashpointOf: (token) => tillOf(tables, token, now())?.cashpointId || undefined,
    invoke: office.invoke,
    disconnected: office.disconnected,
  });
  const server = createApiServer({
    handle: (request) => (request.url.startsWith('socket/') ? hub.negotiate(request) : office.handle(request)),
    readers,
    disturbances,
    onHandled: (request) => requests.push(request),
  });
  server.on('upgrade', hub.upgrade);

  return {
    ...office,
    address: `http://127.0.0.1:${await listen(server, port)}${BASE}`,
    disturbances,
    requests,
    hub,
    async stop() {
      hub.stop();
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
    },
  };
}
