import type { AnyAction } from '@/core/store/actions';
import type { ThunkAction } from '@/core/store/thunk';

/** What every event of the hub delivers. The word comes in any mix of upper and lower case. */
export interface HubMessage {
  action?: string;
  content?: unknown;
}

/** One event of the hub and the action that its messages become; nothing is dispatched when there is none. */
export interface HubListener {
  event: string;
  handle: (message: HubMessage) => AnyAction | ThunkAction<unknown> | null | undefined;
}

export type SocketStatus = 'offline' | 'starting' | 'reconnecting' | 'connected';

export interface SocketStatusState {
  status: SocketStatus;
  /** The devices that the hub last counted. */
  connected: number;
}

/** What the client needs of a connection: SignalR's own, or the one of a simulation. */
export interface HubConnection {
  /** "Connected", "Connecting", "Reconnecting", "Disconnecting" or "Disconnected". */
  readonly state: string;
  start(): Promise<void>;
  stop(): Promise<void>;
  on(event: string, handler: (message: HubMessage) => void): void;
  off(event: string): void;
  onclose(handler: (error?: Error) => void): void;
  invoke(method: string, ...args: unknown[]): Promise<unknown>;
}

/** Builds a connection without starting it; the token is asked for each time it is needed. */
export type Connect = (url: string, accessToken: () => string) => HubConnection;

/** Called once a start has ended: may the till count as online? */
export type OnlineResult = (online: boolean) => void;

declare module '@/core/store/actions' {
  interface Actions {
    SOCKET_STATUS: { status: SocketStatus };
    CONNECTED_SOCKETS: { count: number };
    CLOSE_SOCKET_CONNECTION: object;
    OPEN_SOCKET_CONNECTION: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    socketStatus: SocketStatusState;
  }
}
