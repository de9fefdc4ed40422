/** What came with a message; a faulty one is plain text. */
export type PushedPayload = Record<string, unknown> | string;

/** The push service of Android handhelds. Its program is part of their shell. */
export interface PushClient {
  /** `icon` names a picture of the shell, which stands beside what `notify` shows. */
  listen(icon: string, on: Record<'message' | 'press', (payload: PushedPayload) => void>): void;
  /** Makes the device known to the service, and gives its token: only where the back office has set `pushyActive`. */
  register(): Promise<string>;
  isRegistered(): Promise<boolean>;
  /** Asked of a till that shows web orders or the kitchen's, in a shared space: no other hears of orders. */
  subscribe(topic: string): Promise<unknown>;
  /** "*" stands for all. */
  unsubscribe(topic: string): Promise<unknown>;
  /** Shows a message as the system does. */
  notify(title: string, message: string, payload: Record<string, unknown>): void;
}

export const pushClient = (): PushClient | null => globalThis.tillShell?.pushClient ?? null;
