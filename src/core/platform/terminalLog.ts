import type { TcpConnect, TcpConnection } from './tcpClient';

const CONNECT_LIMIT = 3000;

/** Listens to what a card terminal tells of its work on a port of its own. */
export class TerminalLog {
  private socket: TcpConnection | null = null;
  private address = '';

  constructor(
    private readonly connect: TcpConnect,
    private readonly log: (text: string) => void = () => {},
  ) {}

  isConnectedTo(host: string, port: number): boolean {
    return this.socket !== null && this.address === `${host}:${port}`;
  }

  /** Settles when the terminal has ended the connection; rejects when there was none. */
  connectAndListen(host: string, port: number, hear: (text: string) => void): Promise<void> {
    this.destroy();
    const socket = this.connect({ host, port });
    const decoder = new TextDecoder();
    this.socket = socket;
    this.address = `${host}:${port}`;
    return new Promise((resolve, reject) => {
      const fail = (error: Error): void => {
        this.log(`Terminal log client: ${error.message}`);
        socket.destroy();
        reject(error);
      };
      const timer = setTimeout(() => fail(new Error('Connection timeout')), CONNECT_LIMIT);
      socket.once('connect', () => clearTimeout(timer));
      socket.on('data', (bytes) => {
        if (this.socket === socket) hear(decoder.decode(bytes, { stream: true }));
      });
      socket.on('error', fail);
      socket.once('close', () => {
        clearTimeout(timer);
        if (this.socket === socket) this.socket = null;
        resolve();
      });
    });
  }

  destroy(): void {
    this.socket?.destroy();
    this.socket = null;
  }
}
