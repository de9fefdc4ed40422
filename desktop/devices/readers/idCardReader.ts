import { PromiseTimeout } from '../../../src/core/utils/promiseTimeout';
import type { IdCard, IdCardReaderStatus } from '../../bridge/records';
import { describeError } from '../../describeError';
import type { Host } from '../../host';
import { cardVersionOf, readIdCard } from './idCard';
import type { ReaderState, SmartCards } from './smartCards';
import { openSmartCards } from './smartCards';

const LOOK_EVERY = 300;
const START_AGAIN_AFTER = 2000;
/** A card is often pushed in slowly, and its first answers are none. */
const SETTLING = 500;
const PAUSES = [0, 800, 1500, 2500];
const LONGEST_ANSWER = 5000;
const FAREWELL = 2000;

const log = (text: string): void => console.log(`[idCardReader] ${text}`);
const wait = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** A card being read; whoever takes it out ends that. */
class Reading {
  readonly card: Promise<IdCard>;
  isOver = false;
  private fail: (error: Error) => void = () => {};

  constructor(
    readonly reader: string,
    read: (reading: Reading) => Promise<IdCard>,
  ) {
    this.card = new Promise((resolve, reject) => {
      this.fail = reject;
      read(this).then(resolve, reject);
    });
  }

  abort(reason: string): void {
    this.isOver = true;
    this.fail(new Error(reason));
  }
}

/**
 * Reads whose identity card is put into an OMNIKEY reader, and forgets it when the card is taken out. Those readers that
 * take cards without contact, too, are two readers to the system, and both may see the same card.
 */
export class IdCardReader {
  private cards: SmartCards | null = null;
  private starting: Promise<void> | null = null;
  private timer: NodeJS.Timeout | undefined;
  private readers: ReaderState[] = [];
  private reading: Reading | null = null;
  /** Read only if the present reading fails. */
  private waiting: string[] = [];
  private last: { reader: string; card: IdCard } | null = null;

  constructor(
    private readonly page: Pick<Host, 'send'>,
    private readonly open: () => Promise<SmartCards> = openSmartCards,
  ) {}

  get status(): IdCardReaderStatus {
    const withCard = this.readers.find(({ hasCard }) => hasCard);
    return {
      readerConnected: this.readers.length > 0,
      cardPresent: withCard !== undefined,
      readerName: (withCard ?? this.readers[0])?.name ?? null,
    };
  }

  start(): Promise<void> {
    this.starting ??= this.begin().catch((error) => {
      this.starting = null;
      throw error;
    });
    return this.starting;
  }

  async stop(reason = 'Reader stopped'): Promise<void> {
    clearTimeout(this.timer);
    await this.starting?.catch(() => {});
    const { cards } = this;
    this.cards = null;
    this.starting = null;
    this.see([], reason);
    await cards?.close().catch((error) => log(`closing: ${describeError(error)}`));
  }

  async readCard(): Promise<IdCard> {
    if (this.last) return this.last.card;
    if (!this.reading) {
      if (this.readers.length === 0) throw new Error('ID card reader is not connected');
      const reader = this.readers.find(({ hasCard }) => hasCard);
      if (!reader) throw new Error('Card is not connected');
      this.read(reader.name);
    }
    return (this.reading as unknown as Reading).card;
  }

  private async begin(): Promise<void> {
    this.cards = await this.open();
    await this.look(this.cards);
  }

  private async look(cards: SmartCards): Promise<void> {
    try {
      const readers = await cards.look();
      if (this.cards !== cards) return;
      this.see(readers.filter(({ name }) => name.toUpperCase().includes('OMNIKEY')));
      this.timer = setTimeout(() => void this.look(cards), LOOK_EVERY);
    } catch (error) {
      if (this.cards !== cards) return;
      log(`the smart-card service is lost: ${describeError(error)}`);
      this.cards = null;
      this.see([], `PC/SC context lost: ${describeError(error)}`);
      void cards.close().catch(() => {});
      this.startAgain();
    }
  }

  private startAgain(): void {
    this.timer = setTimeout(() => this.begin().catch(() => this.startAgain()), START_AGAIN_AFTER);
  }

  private see(readers: ReaderState[], reason = 'Reader disconnected'): void {
    const before = this.readers;
    const statusBefore = JSON.stringify(this.status);
    this.readers = readers;
    const isSameCard = (a: ReaderState, b: ReaderState | undefined): boolean =>
      !!b?.hasCard && a.hasCard && a.changes === b.changes;
    const find = (list: ReaderState[], name: string) => list.find((reader) => reader.name === name);
    for (const old of before) {
      const now = find(readers, old.name);
      if (old.hasCard && !isSameCard(old, now)) this.forget(old.name, now ? 'Card removed' : reason);
    }
    for (const now of readers) {
      if (now.hasCard && !isSameCard(now, find(before, now.name))) this.read(now.name);
    }
    if (JSON.stringify(this.status) !== statusBefore) this.page.send('hardware:idCardReader:statusChange', this.status);
  }

  private forget(reader: string, reason: string): void {
    if (this.last?.reader === reader) this.last = null;
    this.waiting = this.waiting.filter((name) => name !== reader);
    if (this.reading?.reader === reader) this.reading.abort(reason);
  }

  private read(reader: string): void {
    if (this.reading && !this.reading.isOver) {
      this.waiting.push(reader);
      return;
    }
    const reading = new Reading(reader, (run) => this.readWithRetries(run));
    this.reading = reading;
    const isPresent = (): boolean => this.reading === reading;
    reading.card.then(
      (card) => {
        if (!isPresent()) return;
        this.reading = null;
        this.waiting = [];
        // The reader's other side may have been late to see the same card.
        const isKnown = this.last?.card.card === card.card;
        this.last = { reader, card };
        if (!isKnown) this.page.send('hardware:idCardReader:cardRead', card);
      },
      (error) => {
        reading.isOver = true;
        log(`${reader}: ${describeError(error)}`);
        if (!isPresent()) return;
        this.reading = null;
        const next = this.waiting.shift();
        if (next) this.read(next);
      },
    );
  }

  private async readWithRetries(reading: Reading): Promise<IdCard> {
    let failure: unknown;
    for (const pause of PAUSES) {
      await wait(pause);
      if (reading.isOver) break;
      try {
        return await this.readOnce(reading.reader, pause === 0);
      } catch (error) {
        failure = error;
      }
    }
    throw failure ?? new Error('Card removed during retry');
  }

  private async readOnce(reader: string, isFirst: boolean): Promise<IdCard> {
    const { cards } = this;
    if (!cards) throw new Error('ID card reader is not connected');
    const card = await new PromiseTimeout(cards.connect(reader), LONGEST_ANSWER, 'Card connect timeout').promise;
    try {
      if (isFirst) await wait(SETTLING);
      const atr = this.readers.find(({ name }) => name === reader)?.atr ?? '';
      return await readIdCard(
        (command) => new PromiseTimeout(card.transmit(command), LONGEST_ANSWER, 'Card transmit timeout').promise,
        cardVersionOf(atr),
      );
    } finally {
      // Other programs on this machine want to read the card as well.
      await new PromiseTimeout(card.disconnect(), FAREWELL).promise.catch((error) => log(describeError(error)));
    }
  }
}
