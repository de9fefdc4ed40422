import type { Store } from '@/core/store/holder';
import type { Clock, TimerId } from '@/core/utils/clock';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { dataReload } from '../data/dataReload';
import { socketStatusMessage } from './status';
import type { Connect, HubConnection, HubListener, HubMessage, OnlineResult, SocketStatus } from './types';

const START_TIMEOUT = 60_000;
const RECONNECT_DELAY = 5000;
/** A new token helps against a refusal, or nothing does. */
const RENEWAL_PAUSE = 60_000;

export interface HubSurroundings {
  clock: Clock;
  connect: Connect;
  /** The hub's address now: the back office can move between two connections. */
  address(): string;
  /** The back office may do without a hub; the till then counts as connected. */
  isSwitchedOff(): boolean;
  /** As a cashpoint: whoever has yet to choose one does without the hub. */
  isLoggedIn(): boolean;
  /** An access token that is good for some minutes more, renewed when the stored one isn't, or is the refused one. */
  freshToken(refused?: string | null): Promise<string | null>;
  listeners: readonly HubListener[];
  log(text: string): void;
  /** Only while the log is at its most talkative. */
  debug(text: () => string): void;
  reportError(error: unknown, kind: 'SocketStartError' | 'SocketConnectionError'): void;
}

const asJson = (value: unknown): string => {
  try {
    const plain = value instanceof Error ? { ...value, name: value.name, message: value.message } : value;
    return JSON.stringify(plain) ?? '';
  } catch {
    return '';
  }
};

/** Everyday failures of a network, which no developer needs to hear of. */
const isEveryday = (message: string): boolean =>
  ['timeout', 'negotiation', 'Failed to start the HttpConnection before stop()'].some((text) => message.includes(text));

/** The till's one connection to the hub, and the way back when it breaks. */
export class HubClient {
  private socketOff = false;
  private connection: HubConnection | null = null;
  private listenersConnection: HubConnection | null = null;
  private reconnectTimer: TimerId | null = null;
  private refusedToken: string | null = null;
  private refusedAt = Number.NEGATIVE_INFINITY;

  constructor(
    private url: string,
    private readonly store: Store,
    private token: string | null,
    private readonly surroundings: HubSurroundings,
  ) {}

  isReconnecting(): boolean {
    return this.status() === 'reconnecting';
  }

  getToken(): string | null {
    return this.token;
  }

  updateToken(token: string): void {
    this.token = token;
  }

  setUrl(url: string): void {
    this.url = url;
  }

  open(onResult?: OnlineResult, token?: string | null): void {
    if (token) this.updateToken(token);
    this.setUrl(this.surroundings.address());
    this.init(onResult);
    this.registerListeners();
  }

  init(onResult: OnlineResult = () => {}): void {
    if (this.status() === 'connected') return;
    this.socketOff = this.surroundings.isSwitchedOff();
    if (this.socketOff) {
      this.setStatus('connected');
      // What others did while the till was away.
      this.store.dispatch(dataReload());
      onResult(true);
      return;
    }
    if (!this.token) return;
    const state = this.connection?.state;
    if (state === 'Connected') {
      this.setStatus('connected');
      onResult(true);
    } else if (state !== 'Connecting' && state !== 'Reconnecting') {
      this.start(onResult);
    }
  }

  emit(method: string, argument?: unknown): void {
    if (this.status() !== 'connected' || this.socketOff || !this.connection) return;
    this.surroundings.debug(() => `SEND SOCKET MESSAGE => channel=${method}, message=${asJson(argument)}`);
    const args = argument ? [argument] : [];
    this.connection.invoke(method, ...args).catch((error) => {
      const text = `Socket invoke (${[method, ...args].join(', ')}) => err: ${error}`;
      console.warn(text);
      this.surroundings.log(text);
    });
  }

  registerListeners(): void {
    if (this.socketOff || !this.connection || this.connection === this.listenersConnection) return;
    this.listenersConnection = this.connection;
    for (const { event, handle } of this.surroundings.listeners) this.on(event, handle);
  }

  on(event: string, handle: HubListener['handle']): void {
    if (this.socketOff || !this.connection) return;
    this.connection.off(event);
    this.connection.on(event, (message) => this.receive(event, message, handle));
  }

  close(): void {
    this.surroundings.clock.clearTimeout(this.reconnectTimer);
    const closing = this.connection;
    this.connection = null;
    this.listenersConnection = null;
    this.goOffline();
    if (!closing) return;
    this.surroundings.log('Closing socket connection');
    closing.stop().catch((error) => {
      console.warn(error);
      this.surroundings.log(`Closing socket connection failed: ${error}`);
    });
  }

  private status(): SocketStatus {
    return this.store.getState().socketStatus.status;
  }

  private setStatus(status: SocketStatus): void {
    if (this.status() !== status) this.store.dispatch(socketStatusMessage(status));
  }

  private receive(event: string, message: HubMessage, handle: HubListener['handle']): void {
    this.surroundings.debug(() => `RECEIVE SOCKET MESSAGE => channel=${event}, message=${asJson(message)}`);
    try {
      const action = handle(message);
      if (action) this.store.dispatch(action as never);
    } catch (error) {
      this.surroundings.log(`Socket message on ${event} failed: ${error}`);
    }
  }

  private start(onResult: OnlineResult): void {
    let connection: HubConnection;
    let started: Promise<void>;
    try {
      connection = this.surroundings.connect(this.url, () => this.token ?? '');
      this.connection = connection;
      this.listenersConnection = null;
      this.setStatus('reconnecting');
      started = connection.start();
    } catch (error) {
      this.surroundings.log(`Initializing socket connection failed: ${error}`);
      this.surroundings.reportError(error, 'SocketConnectionError');
      this.startFailed(onResult);
      return;
    }
    const message = `Socket start timeout after ${START_TIMEOUT / 1000}s`;
    new PromiseTimeout(started, START_TIMEOUT, message, this.surroundings.clock).promise.then(
      () => this.connected(connection, onResult),
      (error) => this.notConnected(connection, error, onResult),
    );
  }

  private connected(connection: HubConnection, onResult: OnlineResult): void {
    if (connection !== this.connection) {
      connection.stop().catch(() => {});
      return;
    }
    connection.onclose((error) => this.disconnected(connection, error));
    this.setStatus('connected');
    this.store.dispatch(dataReload());
    this.surroundings.log('Socket connected successfully!');
    onResult(true);
  }

  private notConnected(connection: HubConnection, error: unknown, onResult: OnlineResult): void {
    const message = error instanceof Error ? error.message : '';
    if (message.includes('Socket start timeout')) {
      this.surroundings.log(`Socket connection timed out, stopping hung connection: ${this.url}`);
      connection.stop().catch(() => {});
    }
    this.surroundings.log(`Socket connection start failed: ${this.url} ${asJson(error)}`);
    if (message.includes("Status code '401'")) this.tokenRefused();
    if (message && !isEveryday(message)) this.surroundings.reportError(error, 'SocketStartError');
    // Closed or replaced while it was starting: what became of it is no longer the till's state.
    if (connection === this.connection) this.startFailed(onResult);
  }

  /** Its time may not be over: the cashpoint can have been given to another device, which the renewal will tell. */
  private tokenRefused(): void {
    const now = this.surroundings.clock.now();
    if (Math.abs(now - this.refusedAt) < RENEWAL_PAUSE) return;
    this.refusedAt = now;
    this.refusedToken = this.token;
  }

  private startFailed(onResult: OnlineResult): void {
    // A hung one may count as connecting for long; the next try must not wait for it.
    this.connection = null;
    onResult(false);
    if (!this.surroundings.isLoggedIn()) {
      this.setStatus('offline');
      return;
    }
    this.setStatus('reconnecting');
    this.scheduleHubReconnect();
  }

  private scheduleHubReconnect(): void {
    const { clock } = this.surroundings;
    clock.clearTimeout(this.reconnectTimer);
    this.reconnectTimer = clock.setTimeout(() => {
      this.reconnect().catch((error) => {
        console.warn('Error on socket reconnect cycle: ', error);
        this.goOffline();
      });
    }, RECONNECT_DELAY);
  }

  private async reconnect(): Promise<void> {
    const refused = this.refusedToken;
    this.refusedToken = null;
    const token = await this.surroundings.freshToken(refused);
    if (token && this.surroundings.isLoggedIn()) this.open(undefined, token);
    else if (this.isReconnecting()) this.goOffline();
  }

  private disconnected(connection: HubConnection, error?: Error): void {
    this.surroundings.log(`Socket connection disconnected: ${error ? asJson(error) : ''}`);
    // An old connection may say goodbye after the next one has taken its place.
    if (connection === this.connection) this.goOffline();
  }

  /** A cashpoint counts as online only with its hub, and whoever watches the back office opens it again. */
  private goOffline(): void {
    this.setStatus('offline');
    if (this.surroundings.isLoggedIn()) {
      this.store.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } });
    }
  }
}
