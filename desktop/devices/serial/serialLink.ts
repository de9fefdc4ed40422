import type { SerialPort } from 'serialport';
import type { LinkedDevice } from '../../bridge/records';
import type { ComPorts } from './comPorts';
import { closePort, comPortOf } from './comPorts';

const OPENING = 3000;
const LOOK_EVERY = 3000;

interface Listener {
  onData(bytes: Uint8Array): void;
  /** The port is gone, by itself: a plug was pulled, or it never opened. Told once. */
  onLost(reason: string): void;
}

/** A port that is listened to for as long as the machine has it. */
export class SerialLink {
  private readonly port: SerialPort;
  private watch: NodeJS.Timeout | undefined;
  private closed: Promise<void> | undefined;

  constructor(
    private readonly ports: ComPorts,
    private readonly device: LinkedDevice,
    private readonly listener: Listener,
  ) {
    this.port = ports.create(device);
  }

  get isAlive(): boolean {
    return !this.closed;
  }

  /** Settles when the port is open, or lost. */
  open(): Promise<void> {
    const { port } = this;
    return new Promise((resolve) => {
      const lose = (reason: string): void => {
        this.lose(reason);
        resolve();
      };
      const timer = setTimeout(lose, OPENING, 'open timed out');
      port.on('data', (bytes) => this.listener.onData(bytes));
      port.on('error', (error) => lose(`error ${error.message}`));
      port.on('close', (error?: Error | null) =>
        lose(error ? `port closed (${error.name}: ${error.message})` : 'port closed without an error'),
      );
      port.open((error) => {
        clearTimeout(timer);
        if (error) lose(error.message);
        else if (this.isAlive) this.watch = this.watchPresence();
        resolve();
      });
    });
  }

  /** Nobody hears of it any more. Settles when others can have the port, however often it is called. */
  close(): Promise<void> {
    clearInterval(this.watch);
    this.closed ??= closePort(this.port);
    return this.closed;
  }

  private lose(reason: string): void {
    if (!this.isAlive) return;
    void this.close();
    this.listener.onLost(reason);
  }

  /** Some drivers keep quiet when the plug is pulled. */
  private watchPresence(): NodeJS.Timeout {
    const name = comPortOf(this.device).toLowerCase();
    let misses = 0;
    return setInterval(async () => {
      const ports = await this.ports.list().catch(() => null);
      if (!ports) return;
      misses = ports.some(({ path }) => path.toLowerCase() === name) ? 0 : misses + 1;
      if (misses > 1) this.lose('port no longer enumerated by the system');
    }, LOOK_EVERY);
  }
}
