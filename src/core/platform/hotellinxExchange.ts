import type { TcpConnect, TcpConnection } from './tcpClient';

/** Frames say in their first characters how long they are, these included. */
export const HOTELLINX_LENGTH_FIELD = 8;
export const HOTELLINX_HEADER_LENGTH = 32;
const HOTELLINX_MAX_MESSAGE_LENGTH = 4096;

export interface HotelExchange {
  host: string;
  port: number;
  /** The whole frame. */
  message: string;
  connectTimeoutMs: number;
  answerTimeoutMs: number;
}

export interface HotelLinkFailure {
  kind: 'connect' | 'timeout' | 'closed' | 'brokenFrame';
  /** The hotel may have taken the request. */
  afterSend: boolean;
  message: string;
}

export class HotellinxTransportError extends Error {
  override readonly name = 'HotellinxTransportError';
  constructor(
    readonly kind: HotelLinkFailure['kind'],
    readonly afterSend: boolean,
    message: string,
  ) {
    super(message);
  }
}

/** As it crosses the bridge between host and page. */
export function toHotellinxErrorData(error: unknown): HotelLinkFailure {
  const message = error instanceof Error ? error.message : String(error);
  if (!(error instanceof HotellinxTransportError)) return { kind: 'connect', afterSend: false, message };
  return { kind: error.kind, afterSend: error.afterSend, message };
}

/** The fields of a frame have fixed places: what the hotel can't read still takes its room, an emoji that of two. */
export const toLatin1 = (text: string): string => text.replace(/[\u0100-\uffff]/g, '?');

export const latin1Encode = (text: string): Uint8Array =>
  Uint8Array.from(toLatin1(text), (character) => character.charCodeAt(0));

export const latin1Decode = (bytes: Uint8Array): string =>
  Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');

/** Nothing when no frame can be that long. */
export function readHotellinxMessageLength(prefix: string): number | undefined {
  const digits = prefix.trim();
  const length = /^\d+$/.test(digits) ? Number(digits) : 0;
  return length >= HOTELLINX_HEADER_LENGTH && length <= HOTELLINX_MAX_MESSAGE_LENGTH ? length : undefined;
}

/** One question to the hotel and its answer; ends the connection, however that goes. */
class Exchange {
  private socket: TcpConnection | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isSettled = false;
  private wasSent = false;
  private received = '';

  constructor(
    private readonly request: HotelExchange,
    private readonly resolve: (answer: string) => void,
    private readonly reject: (error: HotellinxTransportError) => void,
  ) {}

  begin(connect: TcpConnect): void {
    const { host, port, connectTimeoutMs } = this.request;
    this.limit(connectTimeoutMs, () =>
      this.fail('connect', `No connection to ${host}:${port} in ${connectTimeoutMs} ms`),
    );
    try {
      const socket = connect({ host, port });
      this.socket = socket;
      socket.on('error', ({ message }) => this.lose(message || 'Socket error'));
      socket.once('close', () => this.lose(`Connection closed after ${this.received.length} chars`));
      socket.on('data', (bytes) => this.hear(latin1Decode(bytes)));
      socket.once('connect', () => this.ask(socket));
    } catch (error) {
      this.fail('connect', (error as Error).message || 'Cannot connect');
    }
  }

  private limit(milliseconds: number, expire: () => void): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(expire, milliseconds);
  }

  private ask(socket: TcpConnection): void {
    if (this.isSettled) return;
    const { message, answerTimeoutMs } = this.request;
    this.limit(answerTimeoutMs, () => this.fail('timeout', `No answer in ${answerTimeoutMs} ms`));
    try {
      socket.write(latin1Encode(message), (error) => error && this.lose(error.message));
      this.wasSent = true;
    } catch (error) {
      this.fail('closed', (error as Error).message || 'Write failed');
    }
  }

  private hear(text: string): void {
    this.received += text;
    if (this.received.length < HOTELLINX_LENGTH_FIELD) return;
    const prefix = this.received.slice(0, HOTELLINX_LENGTH_FIELD);
    const length = readHotellinxMessageLength(prefix);
    if (length === undefined) this.fail('brokenFrame', `Unreadable length field "${prefix}"`);
    else if (this.received.length >= length) this.settle(() => this.resolve(this.received.slice(0, length)));
  }

  private lose(message: string): void {
    this.fail(this.wasSent ? 'closed' : 'connect', message);
  }

  private fail(kind: HotelLinkFailure['kind'], message: string): void {
    this.settle(() => this.reject(new HotellinxTransportError(kind, this.wasSent, message)));
  }

  private settle(tell: () => void): void {
    if (this.isSettled) return;
    this.isSettled = true;
    clearTimeout(this.timer);
    try {
      this.socket?.destroy();
    } catch {
      // It is gone already.
    }
    tell();
  }
}

/** Gives the hotel's answer. Rejects with a `HotellinxTransportError`, which says whether the hotel may have been asked. */
export const exchangeHotellinxMessage = (request: HotelExchange, connect: TcpConnect): Promise<string> =>
  new Promise((resolve, reject) => new Exchange(request, resolve, reject).begin(connect));
