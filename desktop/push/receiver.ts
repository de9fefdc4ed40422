import type { PushMessage } from '../bridge/records';

/** Held by the receiver's maker; the till only keeps it and reads the token. */
export interface Credentials {
  fcm?: { token?: string };
  [more: string]: unknown;
}

export interface ReceiverEvents {
  credentialsChanged(credentials: Credentials): void;
  ready(): void;
  received(message: PushMessage): void;
}

export interface PushReceiver {
  readonly token: string | null;
  connect(): Promise<void>;
  destroy(): void;
}

export interface KnownToReceiver {
  credentials?: Credentials;
  persistentIds: string[];
}

export type MakeReceiver = (known: KnownToReceiver, events: ReceiverEvents) => Promise<PushReceiver>;
