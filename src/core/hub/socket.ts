import type { Store } from '@/core/store/holder';
import { perStore } from '@/core/store/holder';
import type { HubSurroundings } from './client';
import { HubClient } from './client';
import { socketStatusMessage } from './status';
import type { Connect, OnlineResult } from './types';

export interface SocketSetup extends Omit<HubSurroundings, 'connect'> {
  /** Brings the library that speaks the hub's protocol. */
  loadTransport(): Promise<Connect>;
  readToken(): Promise<string | null>;
}

type OpenOrClose = { type: 'OPEN_SOCKET_CONNECTION' } | { type: 'CLOSE_SOCKET_CONNECTION' };

/** Keeps the one hub client of a till and makes it when it is first needed. */
export class SocketManager {
  private client: HubClient | null = null;
  private creating: Promise<HubClient> | null = null;

  constructor(
    private readonly store: Store,
    private readonly setup: SocketSetup,
  ) {}

  createSocketHandler(url: string): Promise<HubClient> {
    this.creating ??= this.create(url).catch((error) => {
      this.creating = null;
      throw error;
    });
    return this.creating;
  }

  openSocket(onResult?: OnlineResult, token?: string | null): OpenOrClose {
    if (this.client) {
      this.client.open(onResult, token);
      return { type: 'OPEN_SOCKET_CONNECTION' };
    }
    this.createSocketHandler(this.setup.address()).then(
      (client) => client.open(onResult, token),
      (error) => {
        this.setup.log(`There is no way to the hub: ${error}`);
        this.store.dispatch(socketStatusMessage('offline'));
        onResult?.(false);
      },
    );
    return { type: 'OPEN_SOCKET_CONNECTION' };
  }

  closeSocket(): OpenOrClose {
    this.client?.close();
    return { type: 'CLOSE_SOCKET_CONNECTION' };
  }

  emit(method: string, argument?: unknown): void {
    this.client?.emit(method, argument);
  }

  private async create(url: string): Promise<HubClient> {
    const [connect, token] = await Promise.all([this.setup.loadTransport(), this.setup.readToken()]);
    this.client = new HubClient(url, this.store, token, { ...this.setup, connect });
    return this.client;
  }
}

const page = perStore((): { manager: SocketManager | null } => ({ manager: null }));

export function holdSocketManager(manager: SocketManager): void {
  page().manager = manager;
}

/** Prepares the connection and leaves opening it to whoever knows that the back office answers. */
export async function createSocketHandler(url: string): Promise<void> {
  await page().manager?.createSocketHandler(url);
}

/** Opens the hub, with a new token when one is given. The answer is for the store. */
export const openSocket = (onResult?: OnlineResult, token?: string | null): OpenOrClose =>
  page().manager?.openSocket(onResult, token) ?? { type: 'CLOSE_SOCKET_CONNECTION' };

export const closeSocket = (): OpenOrClose => page().manager?.closeSocket() ?? { type: 'CLOSE_SOCKET_CONNECTION' };

/** Tells the hub something. While there is no connection it is dropped: the hub only wants to know what is so now. */
export const emit = (method: string, argument?: unknown): void => page().manager?.emit(method, argument);
