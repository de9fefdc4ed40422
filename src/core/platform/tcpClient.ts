import type { LanInterface } from './printerSearch/printerSearch';

/** A connection to a device of the shop; the sockets of Node.js are such. */
export interface TcpConnection {
  once(event: 'connect' | 'timeout' | 'close', listener: () => void): unknown;
  on(event: 'error', listener: (error: Error) => void): unknown;
  on(event: 'data', listener: (bytes: Uint8Array) => void): unknown;
  /** Milliseconds without anything going to and fro; 0 for none. */
  setTimeout(milliseconds: number): unknown;
  write(bytes: Uint8Array, done: (error?: Error | null) => void): unknown;
  /** Nothing more comes from here; what was written still arrives. */
  end(): unknown;
  /** Reads on, though nobody listens. */
  resume(): unknown;
  destroy(): unknown;
}

export type TcpConnect = (address: { host: string; port: number }) => TcpConnection;

declare global {
  /** A handheld's own way to the shop's devices: its shell sets it before the page's first script. */
  var tillTcpClient: TcpConnect | undefined;
  /** How it hangs on the shop's network, by radio before cable; null while it doesn't. */
  var tillLanInterface: (() => Promise<LanInterface | null>) | undefined;
}

/** The desktop's host has a way of its own, and a plain browser none. */
export const tcpClient = (): TcpConnect | null => globalThis.tillTcpClient ?? null;
