import { TERMINAL_ERROR } from '@/core/constants/codes';
import type { TcpConnect, TcpConnection } from './tcpClient';

export interface TerminalRequest {
  host: string;
  port: number;
  /** The whole request, its header included. */
  data: string;
  /** Milliseconds. */
  timeout?: number;
}

export interface TerminalLinkStatus {
  isConnected: boolean;
  isBusy: boolean;
  isReturningData: boolean;
  config: TerminalRequest | null;
}

/** Nothing has reached the terminal. Any other failure may have come after it began to work. */
export const NOT_CONNECTED = 'Connection not established';

const CONNECT_LIMIT = 10_000;
const ANSWER_LIMIT = 30_000;

const END_OF_HEADER = '\r\n\r\n';
const END_OF_ANSWER = '</PosXML>';

interface Waiting {
  /** The one request that is let through while another waits. */
  isCancel: boolean;
  resolve: (document: string) => void;
  reject: (error: Error) => void;
}

const isRefusedCancel = (document: string): boolean =>
  Number(/<ReturnCode>\s*([^<\s]*)/.exec(document)?.[1] || 1) !== 0;

/** The one connection to a card terminal that takes documents and answers each with one. */
export class TerminalLink {
  private socket: TcpConnection | null = null;
  private opening: Promise<void> = Promise.resolve();
  private config: TerminalRequest | null = null;
  private readonly waiting = new Set<Waiting>();
  private decoder = new TextDecoder();
  private received = '';

  constructor(
    private readonly connect: TcpConnect,
    private readonly log: (text: string) => void = () => {},
  ) {}

  /**
   * Gives the terminal's answer. A request to cancel may go out while another waits: accepted, it ends that with "cancel";
   * refused, it leaves it alone.
   */
  async sendRequest(request: TerminalRequest, createNew = false): Promise<string> {
    const isCancel = request.data.includes('CancelAllOperationsRequest');
    const { isBusy, isReturningData } = this.getStatus();
    if (isReturningData || (isBusy && !isCancel)) throw new Error(TERMINAL_ERROR.busy);
    if (createNew || !this.socket) this.open(request);
    return this.exchange(request, isCancel);
  }

  private exchange({ data, timeout }: TerminalRequest, isCancel: boolean): Promise<string> {
    return new Promise((resolve, reject) => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const settle = () => {
        clearTimeout(timer);
        this.waiting.delete(waiting);
      };
      const waiting: Waiting = {
        isCancel,
        resolve(document) {
          settle();
          resolve(document);
        },
        reject(error) {
          settle();
          reject(error);
        },
      };
      this.waiting.add(waiting);
      const write = () => {
        if (!this.waiting.has(waiting)) return;
        timer = setTimeout(() => this.giveUp(waiting), timeout || ANSWER_LIMIT);
        this.socket?.write(new TextEncoder().encode(data), (error) => {
          if (error) this.log(`Failed to write to the terminal: ${error.message}`);
        });
      };
      this.opening.then(write, waiting.reject);
    });
  }

  private giveUp(waiting: Waiting): void {
    waiting.reject(new Error(TERMINAL_ERROR.timeout));
    if (this.waiting.size === 0) this.close(new Error(TERMINAL_ERROR.timeout));
  }

  private open(request: TerminalRequest): void {
    this.close(new Error(TERMINAL_ERROR.connectionClosed));
    const socket = this.connect({ host: request.host, port: request.port });
    this.socket = socket;
    this.config = request;
    this.opening = new Promise((resolve, reject) => {
      const fail = () => {
        reject(new Error(NOT_CONNECTED));
        if (this.socket === socket) this.close(new Error(NOT_CONNECTED));
      };
      const timer = setTimeout(fail, CONNECT_LIMIT);
      let isUp = false;
      socket.once('connect', () => {
        isUp = true;
        clearTimeout(timer);
        resolve();
      });
      const ended = (error: Error) => {
        clearTimeout(timer);
        if (!isUp) fail();
        else if (this.socket === socket) this.close(error);
      };
      // It stays until the socket is gone: an error that nobody hears would end the whole till.
      socket.on('error', (error) => {
        this.log(`Connection error: ${error.message}`);
        ended(error);
      });
      socket.once('close', () => ended(new Error(TERMINAL_ERROR.connectionClosed)));
    });
    this.opening.catch(() => {});
    socket.on('data', (bytes) => {
      if (this.socket === socket) this.hear(bytes);
    });
  }

  private hear(bytes: Uint8Array): void {
    this.received += this.decoder.decode(bytes, { stream: true });
    while (this.socket && this.readAnswer());
    // What comes when nobody waits was for somebody who has gone.
    if (this.waiting.size === 0) this.received = '';
  }

  /** Takes one whole answer out of what has come; false when there is none. */
  private readAnswer(): boolean {
    this.received = this.received.trimStart();
    const header = this.received.indexOf(END_OF_HEADER);
    if (header < 0) return false;
    const status = this.received.slice(0, this.received.indexOf('\r\n')).trim();
    if (!status.includes('200')) {
      this.log(`Terminal responded with non 200 status: ${status}`);
      this.close(new Error(`${TERMINAL_ERROR.invalidResponse}: ${status}`));
      return false;
    }
    const end = this.received.indexOf(END_OF_ANSWER, header);
    if (end < 0) return false;
    const document = this.received.slice(header + END_OF_HEADER.length, end + END_OF_ANSWER.length);
    this.received = this.received.slice(end + END_OF_ANSWER.length).trimStart();
    this.answered(document);
    return true;
  }

  private answered(document: string): void {
    const isToCancel = document.includes('CancelAllOperationsResponse');
    const { waiting } = this;
    for (const each of [...waiting]) {
      if (each.isCancel === isToCancel) each.resolve(document);
      else if (isToCancel && !isRefusedCancel(document)) each.reject(new Error(TERMINAL_ERROR.cancel));
    }
  }

  /** Fails whoever still waits. */
  private close(error: Error): void {
    const { socket } = this;
    this.socket = null;
    this.config = null;
    this.received = '';
    this.decoder = new TextDecoder();
    socket?.destroy();
    for (const each of [...this.waiting]) each.reject(error);
  }

  /** False when somebody still waits for an answer, and it wasn't forced. */
  endConnection(force = false): boolean {
    if (this.waiting.size > 0 && !force) {
      this.log('Terminal connection is still serving a request, not closing it');
      return false;
    }
    this.close(new Error(TERMINAL_ERROR.connectionClosed));
    return true;
  }

  isAvailable(): boolean {
    const { isBusy, isReturningData } = this.getStatus();
    return !isBusy && !isReturningData;
  }

  getStatus(): TerminalLinkStatus {
    return {
      isConnected: this.socket !== null,
      isBusy: this.waiting.size > 0,
      isReturningData: this.received !== '',
      config: this.config,
    };
  }
}
