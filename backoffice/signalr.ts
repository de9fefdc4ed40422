import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import { WebSocketServer } from 'ws';
import type { ApiAnswer, ApiRequest } from './call';
import type { HubDelivery } from './hub';

/** Ends each message of the protocol. */
const END = '\u001e';
const PING_EVERY_MS = 15_000;

const Type = { invocation: 1, completion: 3, ping: 6 } as const;

interface Invocation {
  type: number;
  target?: string;
  arguments?: unknown[];
  invocationId?: string;
}

export interface HubOptions {
  /** The cashpoint whose token this is. */
  cashpointOf: (token: string | undefined) => number | undefined;
  invoke: (cashpointId: number, method: string, argument: unknown) => void;
  disconnected: (cashpointId: number) => void;
}

export interface HubServer {
  /** The first step of a connection: a plain request, with the token in its headers. */
  negotiate: (request: ApiRequest) => ApiAnswer;
  upgrade: (request: IncomingMessage, socket: Duplex, head: Buffer) => void;
  deliver: (message: HubDelivery) => void;
  connections: () => number;
  /** Cuts every connection. */
  cut: () => void;
  /** While it is off, nobody can connect. */
  turn: (on: boolean) => void;
  stop: () => void;
}

/** The hub's side of the SignalR protocol: JSON messages over a web socket. */
export function createHubServer({ cashpointOf, invoke, disconnected }: HubOptions): HubServer {
  const server = new WebSocketServer({ noServer: true });
  const connected = new Map<WebSocket, number>();
  let isOn = true;
  const pings = setInterval(() => {
    for (const socket of connected.keys()) send(socket, { type: Type.ping });
  }, PING_EVERY_MS);
  pings.unref();

  const tellCount = () => {
    const message = { action: 'Connected', content: connected.size };
    for (const socket of connected.keys())
      send(socket, { type: Type.invocation, target: 'Connected', arguments: [message] });
  };

  const cut = () => {
    for (const socket of server.clients) socket.terminate();
  };

  function welcome(socket: WebSocket, cashpointId: number): void {
    socket.on('message', (data) => {
      for (const text of String(data).split(END)) {
        if (text !== '') receive(socket, cashpointId, JSON.parse(text) as Invocation & { protocol?: string });
      }
    });
    socket.on('close', () => {
      if (!connected.delete(socket)) return;
      if (![...connected.values()].includes(cashpointId)) disconnected(cashpointId);
      tellCount();
    });
  }

  function receive(socket: WebSocket, cashpointId: number, message: Invocation & { protocol?: string }): void {
    if (!connected.has(socket)) {
      if (message.protocol !== 'json') {
        socket.send(`${JSON.stringify({ error: 'Only the JSON protocol is spoken here' })}${END}`);
        socket.close();
        return;
      }
      socket.send(`{}${END}`);
      connected.set(socket, cashpointId);
      tellCount();
      return;
    }
    if (message.type !== Type.invocation || !message.target) return;
    const answer = { type: Type.completion, invocationId: message.invocationId };
    try {
      invoke(cashpointId, message.target, message.arguments?.[0]);
      if (message.invocationId) send(socket, { ...answer, result: null });
    } catch (error) {
      if (message.invocationId) send(socket, { ...answer, error: (error as Error).message });
    }
  }

  return {
    negotiate({ headers = {} }) {
      if (!isOn) return { status: 503 };
      return cashpointOf(bearer(headers.authorization)) ? { status: 200, body: newConnection() } : { status: 401 };
    },
    upgrade(request, socket, head) {
      const { searchParams } = new URL(request.url ?? '', 'http://hub');
      // A browser can't send headers with a web socket.
      const token = searchParams.get('access_token') ?? bearer(request.headers.authorization);
      const cashpointId = cashpointOf(token);
      if (!isOn || !cashpointId) {
        socket.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n');
        return;
      }
      server.handleUpgrade(request, socket, head, (webSocket) => welcome(webSocket, cashpointId));
    },
    deliver({ event, action, content, cashpointIds }) {
      for (const [socket, cashpointId] of connected) {
        if (!cashpointIds.includes(cashpointId)) continue;
        send(socket, { type: Type.invocation, target: event, arguments: [{ action, content }] });
      }
    },
    connections: () => connected.size,
    cut,
    turn(on) {
      isOn = on;
      if (!on) cut();
    },
    stop() {
      clearInterval(pings);
      cut();
      server.close();
    },
  };
}

const bearer = (header: string | undefined) => header?.replace(/^Bearer /, '');

const newConnection = () => ({
  negotiateVersion: 1,
  connectionId: randomUUID(),
  connectionToken: randomUUID(),
  availableTransports: [{ transport: 'WebSockets', transferFormats: ['Text'] }],
});

function send(socket: WebSocket, message: object): void {
  socket.send(`${JSON.stringify(message)}${END}`);
}
