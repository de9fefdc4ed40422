import type { TcpConnection } from '@/core/platform/tcpClient';
import type { Dice } from './dice';
import type { SimulatedTime } from './time';

type Listener = (given: never) => void;

/** A till's end of a connection; what the other side does reaches it a moment later. */
export class Connection implements TcpConnection {
  private readonly listeners = new Map<string, Listener[]>();
  private isOver = false;

  constructor(
    private readonly time: SimulatedTime,
    private readonly onWrite: (bytes: Uint8Array) => void = () => {},
    private readonly onEnd: () => void = () => {},
  ) {}

  tell(event: string, milliseconds: number, given: unknown = new Error(event)): void {
    this.time.setTimeout(() => {
      if (this.isOver) return;
      for (const listener of this.listeners.get(event) ?? []) listener(given as never);
    }, milliseconds);
  }

  once = (event: string, listener: Listener): this => this.on(event, listener);
  on(event: string, listener: Listener): this {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), listener]);
    return this;
  }
  setTimeout(): void {}
  resume(): void {}

  write(bytes: Uint8Array, done: () => void): void {
    this.onWrite(bytes);
    this.time.setTimeout(done, 1);
  }

  end(): void {
    this.onEnd();
  }

  destroy(): void {
    this.isOver = true;
    this.onEnd();
  }
}

/** So long it keeps to a till that says no more. */
const PATIENCE = 15_000;

/** A network printer that several tills share: it takes one paper at a time, and may be off for a while. */
export class SimulatedPrinter {
  private isOff = false;
  private changesAt: number;
  private user: Connection | null = null;

  /** `isReliable`: never off, and quick. */
  constructor(
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    private isReliable: boolean,
  ) {
    this.changesAt = time.now() + dice.between(1, 20) * 60_000;
  }

  repair(): void {
    this.isReliable = true;
  }

  private look(): void {
    if (this.time.now() < this.changesAt) return;
    this.isOff = !this.isOff;
    const { dice } = this;
    const seconds = this.isOff ? dice.between(1, dice.happens(0.5) ? 8 : 200) : dice.between(60, 1200);
    this.changesAt = this.time.now() + seconds * 1000;
  }

  /** What is written is printed, whatever becomes of the till. */
  connect(print: (bytes: Uint8Array) => void): TcpConnection {
    const { time, dice } = this;
    this.look();
    const delay = dice.between(1, 20);
    if (this.isOff && !this.isReliable) {
      const refused = new Connection(time);
      refused.tell('error', delay);
      return refused;
    }
    if (this.user) {
      const refused = new Connection(time);
      refused.tell('connect', delay);
      refused.tell('close', delay + dice.between(1, 60));
      return refused;
    }
    const free = () => {
      if (this.user === connection) this.user = null;
    };
    const letGo = () => {
      const printing = this.isReliable || dice.happens(0.8) ? dice.between(20, 200) : dice.between(1000, 6000);
      connection.tell('close', printing);
      time.later(free, printing);
    };
    const connection = new Connection(time, (bytes) => time.later(() => print(bytes), 5), letGo);
    this.user = connection;
    time.later(free, PATIENCE);
    connection.tell('connect', delay);
    return connection;
  }
}
