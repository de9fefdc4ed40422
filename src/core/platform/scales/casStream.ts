import type { ScaleReadResult } from './reading';
import { readDecimal, ScaleReadStatus, textOf } from './reading';

/** Scales that send a line with their weight again and again, or once when it is steady. */
const LINE_FEED = 0x0a;
const LONGEST_LINE = 32;
const KEPT_OF_A_LONGER_ONE = 8;

const OVERLOAD = /^[+-]?F+\s*[A-Z]{0,3}$/i;
const WEIGHT = /^([+-]?[\d.]+)\s*([A-Z]{0,3})$/i;

function parseCasStreamLine(line: string): ScaleReadResult {
  const text = line.trim();
  if (OVERLOAD.test(text)) return { status: ScaleReadStatus.Overload, raw: line };
  const [, number = '', unit = ''] = WEIGHT.exec(text) ?? [];
  const weight = readDecimal(number);
  return weight === null ? { status: ScaleReadStatus.Format, raw: line } : { status: ScaleReadStatus.Ok, weight, unit };
}

/** A weight older than this says nothing of what lies on the scale now. */
const LONGEST_AGE = 10_000;
/** Some scales send once: what nothing has followed for so long stands. */
const SETTLED_AFTER = 1000;
/** Whoever hears something at once after opening a port has come in the middle of a line. */
const HEARD_AT_ONCE = 100;
const LONGEST_WAIT = 4000;
const LOOK_EVERY = 100;

interface HeardLine {
  result: ScaleReadResult;
  at: number;
  /** Its beginning may be missing. */
  mayBeCut: boolean;
  /** It says what the line before it said: the scale doesn't swing, and the line is whole. */
  isRepeated: boolean;
  isTaken?: boolean;
}

const isSame = (a: ScaleReadResult, b: ScaleReadResult | undefined): boolean =>
  a.status === b?.status && (a.status !== 'ok' || (b?.status === 'ok' && a.weight === b.weight && a.unit === b.unit));

/** What such a scale has said since its port was opened. */
export class CasStream {
  private pending = '';
  private mayBeCut = false;
  private last: HeardLine | undefined;
  private openedAt = Date.now();
  private hasHeard = false;

  /** The port is open from now on. */
  begin(): void {
    this.openedAt = Date.now();
  }

  push(bytes: Iterable<number>): void {
    if (!this.hasHeard) this.mayBeCut = Date.now() - this.openedAt < HEARD_AT_ONCE;
    this.hasHeard = true;
    for (const byte of bytes) {
      if (byte === LINE_FEED) this.endLine();
      else this.pending += textOf([byte]);
      if (this.pending.length > LONGEST_LINE) this.pending = this.pending.slice(-KEPT_OF_A_LONGER_ONE);
    }
  }

  /** Waits for a weight that stands, and gives it only once. */
  async read(isAlive: () => boolean): Promise<ScaleReadResult> {
    const isExpired = this.last && !this.last.isTaken && Date.now() - this.last.at > LONGEST_AGE;
    if (isExpired) this.last = undefined;
    for (let waited = 0; isAlive(); waited += LOOK_EVERY) {
      const standing = this.standing();
      if (standing) return this.take(standing);
      if (waited >= LONGEST_WAIT) return { status: this.reasonForNone(!!isExpired) };
      await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY));
    }
    return { status: ScaleReadStatus.Stale };
  }

  private endLine(): void {
    const result = parseCasStreamLine(this.pending);
    this.last = {
      result,
      at: Date.now(),
      mayBeCut: this.mayBeCut,
      isRepeated: isSame(result, this.last?.result),
    };
    this.pending = '';
    this.mayBeCut = false;
  }

  private standing(): HeardLine | undefined {
    const { last } = this;
    if (!last || last.isTaken) return undefined;
    const hasSettled = !last.mayBeCut && Date.now() - last.at >= SETTLED_AFTER;
    return last.isRepeated || hasSettled ? last : undefined;
  }

  private take(line: HeardLine): ScaleReadResult {
    line.isTaken = line.result.status === ScaleReadStatus.Ok;
    return line.result;
  }

  private reasonForNone(isExpired: boolean): Exclude<ScaleReadStatus, 'ok'> {
    if (this.last && !this.last.isTaken) return ScaleReadStatus.Unstable;
    return isExpired ? ScaleReadStatus.Stale : ScaleReadStatus.NotReady;
  }
}
