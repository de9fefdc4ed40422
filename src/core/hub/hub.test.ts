/*
 * Drives a SocketManager through connecting, losing and reopening a hub, and checks what reaches
 * the store. Some tests use SignalR against a real server on this machine; others use scripted
 * connections, where the test itself decides when a start ends or a close is reported. In each of
 * them till builds store and manager, createSocketHandler makes the client, and open starts it.
 * The address, the recorded actions and the waiting timers are shared variables that are renewed
 * before each test. Time stands still: a timer runs only when pass is called with its delay.
 */
import type { Server } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { combineReducers, legacy_createStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { WebSocket } from 'ws';
import { WebSocketServer } from 'ws';
import type { AnyAction } from '@/core/store/actions';
import type { Store } from '@/core/store/holder';
import type { TimerId } from '@/core/utils/clock';
import { loadSignalR } from './signalr';
import type { SocketSetup } from './socket';
import { SocketManager } from './socket';
import { socketStatusReducer } from './status';
import type { Connect, HubConnection } from './types';

/**
 * SignalR's JSON protocol ends each message with this character, since one WebSocket frame may
 * carry several.
 */
const END = '\u001e';

/** A hub over real HTTP and WebSocket: negotiation, handshake, invocations. */
class Peer {
  private readonly server: Server = createServer((_request, response) => {
    response.setHeader('content-type', 'application/json');
    // Zero stands for no refusal and becomes 200. With 503 or 401 the negotiation fails, so the
    // client never gets as far as a WebSocket.
    response.statusCode = this.refuses || 200;
    const transport = { transport: 'WebSockets', transferFormats: ['Text', 'Binary'] };
    // WebSockets is the only transport offered, so the client can't fall back to one that this
    // peer doesn't speak.
    response.end(JSON.stringify({ negotiateVersion: 1, connectionToken: 'x', availableTransports: [transport] }));
  });
  private readonly sockets = new WebSocketServer({ server: this.server });
  readonly tokens: unknown[] = [];
  readonly heard: { target: string; arguments: unknown[] }[] = [];
  refuses = 0;

  async listen(): Promise<string> {
    this.sockets.on('connection', (socket, request) => {
      // Noted when a socket opens, not at the negotiation, so a refused attempt leaves no entry
      // here.
      this.tokens.push(request.headers.authorization);
      socket.on('message', (data) => this.read(socket, `${data}`));
    });
    // Port 0 lets the system pick a free one, which is known only once the server listens.
    await new Promise<void>((ready) => this.server.listen(0, '127.0.0.1', ready));
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}/socket`;
  }

  private read(socket: WebSocket, text: string): void {
    // The text ends with the separator, so the split leaves an empty last piece, on which
    // JSON.parse would throw.
    for (const frame of text.split(END).filter(Boolean)) {
      const message = JSON.parse(frame);
      // Only the handshake names a protocol. An empty object accepts it, and until then the
      // client's start doesn't end.
      if (message.protocol) socket.send(`{}${END}`);
      // Type 1 is an invocation; pings and the handshake itself go no further.
      if (message.type !== 1) continue;
      this.heard.push({ target: message.target, arguments: message.arguments });
      // Type 3 completes the invocation with the same id; without it the client's invoke would
      // stay pending.
      socket.send(JSON.stringify({ type: 3, invocationId: message.invocationId, result: null }) + END);
    }
  }

  say(target: string, message: unknown): void {
    for (const socket of this.sockets.clients) {
      socket.send(JSON.stringify({ type: 1, target, arguments: [message] }) + END);
    }
  }

  /**
   * Ends the sockets without a closing handshake, as a broken network does.
   */
  cut(): void {
    for (const socket of this.sockets.clients) socket.terminate();
  }

  async close(): Promise<void> {
    // The sockets go first: closeAllConnections doesn't reach upgraded connections, and close
    // calls back only when none is left.
    this.cut();
    this.server.closeAllConnections();
    await new Promise((done) => this.server.close(done));
  }
}

const peer = { current: new Peer() };
let url = '';
let actions: AnyAction[] = [];
let waiting: { run: () => void; milliseconds: number }[] = [];

/** Only what the test lets pass. */
const clock: SocketSetup['clock'] = {
  now: () => 0,
  setTimeout: (run, milliseconds) => {
    // The object itself serves as the timer's id, so clearTimeout finds it by identity.
    const timer = { run, milliseconds };
    waiting.push(timer);
    return timer as unknown as TimerId;
  },
  clearTimeout: (timer) => {
    waiting = waiting.filter((other) => (other as unknown) !== timer);
  },
};

/**
 * Goes by the exact delay, not by time gone by: pass(5000) runs the retries and leaves a limit of
 * 60,000 waiting. Due timers leave the list before they run, so one that is set again meanwhile
 * waits for the next pass.
 */
const pass = (milliseconds: number): void => {
  const due = waiting.filter((timer) => timer.milliseconds === milliseconds);
  waiting = waiting.filter((timer) => timer.milliseconds !== milliseconds);
  for (const timer of due) timer.run();
};

function till(changes: Partial<SocketSetup> = {}) {
  const reducer = combineReducers({ socketStatus: socketStatusReducer });
  const plain = legacy_createStore(reducer as never);
  const store = {
    ...plain,
    // Notes each action before the reducer sees it, also those that change nothing in this small
    // store.
    dispatch: (action: AnyAction) => {
      actions.push(action);
      return plain.dispatch(action);
    },
  } as unknown as Store;
  const manager = new SocketManager(store, {
    clock,
    address: () => url,
    isSwitchedOff: () => false,
    isLoggedIn: () => true,
    readToken: async () => 'first',
    freshToken: async () => 'fresh',
    loadTransport: loadSignalR,
    listeners: [
      { event: 'Connected', handle: ({ content }) => ({ type: 'CONNECTED_SOCKETS', count: Number(content) }) },
    ],
    log: () => {},
    debug: () => {},
    reportError: () => {},
    ...changes,
  });
  return { manager, status: () => store.getState().socketStatus };
}

/** A busy machine may take its time; only what never happens fails. */
const until = (check: () => void) => vi.waitFor(check);
vi.setConfig({ testTimeout: 30_000 });

/**
 * Resolves with the answer given to onResult, and stays pending when there is none.
 */
const open = (manager: SocketManager) => new Promise<boolean>((resolve) => void manager.openSocket(resolve));
const types = () => actions.map((action) => action.type);

beforeEach(async () => {
  peer.current = new Peer();
  url = await peer.current.listen();
  actions = [];
  waiting = [];
});
afterEach(() => peer.current.close());

test('a till connects with its token, asks for what it missed, hears messages and is heard', async () => {
  const { manager, status } = till();
  await manager.createSocketHandler(url);
  expect(await open(manager)).toBe(true);
  expect(peer.current.tokens).toEqual(['Bearer first']);
  expect(types()).toContain('DATA_RELOAD');

  peer.current.say('Connected', { content: 7 });
  // The 7 went through the listener as CONNECTED_SOCKETS, and the reducer kept it beside the
  // status.
  await until(() => expect(status()).toEqual({ status: 'connected', connected: 7 }));

  manager.emit('OpenInvoice', 12000001);
  // Without an argument the hub must get an empty list, not a list with null in it.
  manager.emit('CloseInvoice');
  await until(() =>
    expect(peer.current.heard).toEqual([
      { target: 'OpenInvoice', arguments: [12000001] },
      { target: 'CloseInvoice', arguments: [] },
    ]),
  );
  manager.closeSocket();
});

test('cut off and opened again, ten times, it takes each message once', async () => {
  const { manager, status } = till();
  await manager.createSocketHandler(url);
  for (let time = 0; time < 10; time += 1) {
    expect(await open(manager)).toBe(true);
    peer.current.cut();
    await until(() => expect(status().status).toBe('offline'));
    expect(actions.at(-1)).toEqual({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
  }
  await open(manager);
  // From here on only the two messages count. A handler left over from one of the ten earlier
  // rounds would turn them into more than two actions.
  actions = [];
  peer.current.say('Connected', { content: 1 });
  peer.current.say('Connected', { content: 2 });
  await until(() => expect(actions).toHaveLength(2));
  manager.closeSocket();
});

// Each row holds the words for the title, the HTTP status, and the token that freshToken must be
// told was refused: none for 503, the first one for 401.
test.each([
  ['a hub that is busy', 503, null],
  ['a hub that takes its token no more', 401, 'first'],
])('refused by %s, it tries again with a fresh token until it is taken', async (_, answer, refused) => {
  const freshToken = vi.fn(async () => 'fresh');
  const { manager, status } = till({ freshToken });
  await manager.createSocketHandler(url);
  peer.current.refuses = answer;
  expect(await open(manager)).toBe(false);
  expect(status().status).toBe('reconnecting');

  peer.current.refuses = 0;
  // Lets the retry run. The hub takes connections again by now, so this attempt succeeds.
  pass(5000);
  await until(() => expect(status().status).toBe('connected'));
  expect(freshToken).toHaveBeenCalledWith(refused);
  expect(peer.current.tokens).toEqual(['Bearer fresh']);
  manager.closeSocket();
});

test('nobody logged in any more: it gives up and says offline', async () => {
  let loggedIn = true;
  const { manager, status } = till({ isLoggedIn: () => loggedIn });
  await manager.createSocketHandler(url);
  peer.current.refuses = 503;
  await open(manager);
  loggedIn = false;
  // The hub would accept again, so only the missing login can keep the retry from connecting.
  peer.current.refuses = 0;
  pass(5000);
  await until(() => expect(status().status).toBe('offline'));
  expect(peer.current.tokens).toEqual([]);
});

/** Connections that do what the test says, for orders of events that a network gives once in a thousand evenings. */
function scripted() {
  const made: { connection: HubConnection & { state: string }; finish(error?: Error): void; closed(): void }[] = [];
  const connect: Connect = () => {
    let finish = (_error?: Error) => {};
    let closed = () => {};
    const connection = {
      state: 'Disconnected',
      start() {
        connection.state = 'Connecting';
        return new Promise<void>((resolve, reject) => {
          finish = (error) => {
            // The state changes before the promise settles, so whoever awaited the start already
            // reads the new one.
            connection.state = error ? 'Disconnected' : 'Connected';
            error ? reject(error) : resolve();
          };
        });
      },
      // Stopping neither reports a close nor ends a pending start; the test does both by hand,
      // when it wants to.
      stop: async () => {},
      on: () => {},
      off: () => {},
      onclose: (handler: () => void) => {
        closed = handler;
      },
      invoke: async () => {},
    };
    // Wrapped, so that each call looks up the present function; handing over finish itself would
    // keep the empty one from above.
    made.push({ connection, finish: (error) => finish(error), closed: () => closed() });
    return connection;
  };
  return { made, loadTransport: async () => connect };
}

test('an old connection that says goodbye late leaves its successor alone', async () => {
  const { made, loadTransport } = scripted();
  const { manager, status } = till({ loadTransport });
  // With the client already made, openSocket reaches it in the same step, and its connection can
  // be finished right away.
  await manager.createSocketHandler(url);
  const first = open(manager);
  made[0]?.finish();
  await first;
  manager.closeSocket();
  const second = open(manager);
  made[1]?.finish();
  await second;
  actions = [];
  // The first connection reports its close only now, while the second is in use.
  made[0]?.closed();
  expect(status().status).toBe('connected');
  expect(actions).toEqual([]);
});

test('closed while it was starting, the till counts as offline, so that somebody opens the hub again', async () => {
  const { made, loadTransport } = scripted();
  const { manager, status } = till({ loadTransport });
  await manager.createSocketHandler(url);
  const stopped = vi.fn();
  manager.openSocket(stopped);
  manager.closeSocket();
  expect(actions.at(-1)).toEqual({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
  made[0]?.finish(new Error('The connection was stopped during negotiation.'));
  // The limit of the start disappears once its failure has been dealt with; checking earlier would
  // prove nothing about it.
  await until(() => expect(waiting.filter(({ milliseconds }) => milliseconds === 60_000)).toEqual([]));
  expect(status().status).toBe('offline');
  expect(stopped).not.toHaveBeenCalled();
});

test('a start that never ends is given up after a minute and does not stand in the way of the next', async () => {
  const { made, loadTransport } = scripted();
  const { manager, status } = till({ loadTransport });
  await manager.createSocketHandler(url);
  const first = open(manager);
  // The first start is never finished; this runs its limit, and the 5000 below runs the retry that
  // follows.
  pass(60_000);
  expect(await first).toBe(false);
  pass(5000);
  await until(() => expect(made).toHaveLength(2));
  made[1]?.finish();
  await until(() => expect(status().status).toBe('connected'));
});

test('a connection that still stands is taken as it is when the status was lost', async () => {
  const { made, loadTransport } = scripted();
  const { manager, status } = till({ loadTransport });
  await manager.createSocketHandler(url);
  const first = open(manager);
  made[0]?.finish();
  await first;
  actions = [];
  const { store } = manager as unknown as { store: Store };
  // Puts the status out of step with the connection, which still says Connected.
  store.dispatch({ type: 'SOCKET_STATUS', status: 'starting' });
  expect(await open(manager)).toBe(true);
  expect(status().status).toBe('connected');
  expect(made).toHaveLength(1);
});

test('a back office without a hub counts as connected', async () => {
  const { made, loadTransport } = scripted();
  const { manager, status } = till({ loadTransport, isSwitchedOff: () => true });
  await manager.createSocketHandler(url);
  expect(await open(manager)).toBe(true);
  expect(status().status).toBe('connected');
  // With the hub switched off, the status is connected although no connection was ever built.
  expect(made).toHaveLength(0);
});
