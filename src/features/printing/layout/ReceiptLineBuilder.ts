import type { Keywords } from './keywords';
import { keywordValue } from './keywords';
import type { DriverTable, OutputList } from './tokens';
import { isBraced, isDriverCommand, LINE_FEED, SPACE } from './tokens';

type Alignment = 'left' | 'right' | 'center';

/** No printer has longer lines. */
const WIDEST_GAP = 100;

const spaces = (count: number): OutputList => (count > 0 ? [' '.repeat(count)] : []);

export const isSpacingCommand = (token: string): boolean => token.includes('<') || token.includes('>');

export function getAlignment(token: string): Alignment {
  if (token.includes('<>')) return 'center';
  return token.includes('<') ? 'left' : 'right';
}

/** 0 when the token sets a side only. */
export const getSpaces = (token: string): number => Number.parseInt(token.replace(/[<>{}]/g, ''), 10) || 0;

/** Turns tokens into pieces of text, each as wide as the token before it said. */
export class ReceiptLineBuilder {
  private width = 0;
  private alignment: Alignment = 'left';
  private nextWidth = 0;
  private nextAlignment: Alignment = 'left';
  private endsLine = false;
  private pieces: OutputList = [];
  /** Tokens came since the last `build`, though they may print nothing but the width that was set for them. */
  isUnfinished = false;

  constructor(
    private readonly keywords: Keywords,
    private readonly driver: DriverTable,
  ) {}

  /**
   * Takes one token of the layout; true when the piece is complete and `build` must be called. Width tokens stay as
   * they are where the widths are worked out later: on a picture, or by the till that prints.
   */
  addCommand(token: string, closesSegment = false, keepWidthTokens = false): boolean {
    if (isSpacingCommand(token)) {
      if (keepWidthTokens) this.pieces.push(token);
      else [this.nextWidth, this.nextAlignment] = [getSpaces(token), getAlignment(token)];
      return true;
    }
    if (token === LINE_FEED) {
      this.endsLine = true;
      return true;
    }
    this.isUnfinished = true;
    const output = this.getCommandTextValue(token);
    this.pieces.push(...output);
    if (token === '{mealCourse}' && output.length > 0) this.pieces.push(LINE_FEED);
    return closesSegment;
  }

  /** The finished piece; the next one begins, with the width that was set last. */
  build(): OutputList {
    const built = this.endsLine ? [...this.fitted(), LINE_FEED] : this.fitted();
    [this.width, this.alignment] = [this.nextWidth, this.nextAlignment];
    [this.nextWidth, this.nextAlignment] = [0, 'left'];
    this.endsLine = false;
    this.isUnfinished = false;
    this.pieces = [];
    return built;
  }

  private getCommandTextValue(token: string): OutputList {
    const value = keywordValue(this.keywords, token);
    if (value !== undefined) return (Array.isArray(value) ? value : [String(value)]).filter((text) => text !== '');
    return isBraced(token) && !isDriverCommand(token, this.driver) ? [] : [token];
  }

  private columnsOf(piece: string): number {
    if (piece === SPACE) return 1;
    return isDriverCommand(piece, this.driver) ? 0 : piece.length;
  }

  private fitted(): OutputList {
    if (this.width === 0) return this.pieces;
    const length = this.pieces.reduce((sum, piece) => sum + this.columnsOf(piece), 0);
    const gap = Math.min(this.width - length, WIDEST_GAP);
    if (gap < 0) return this.cut();
    if (this.alignment === 'left') return [...this.pieces, ...spaces(gap)];
    if (this.alignment === 'right') return [...spaces(gap), ...this.pieces];
    const side = spaces(Math.floor(gap / 2));
    return [...side, ...this.pieces, ...side];
  }

  /** Commands stay, so that a long name doesn't leave the rest of the receipt in its bold font. */
  private cut(): OutputList {
    let left = this.width;
    return this.pieces.flatMap((piece) => {
      const columns = this.columnsOf(piece);
      if (columns === 0) return piece;
      const room = left;
      left = Math.max(0, left - columns);
      if (room === 0) return [];
      return columns <= room ? piece : piece.slice(0, room);
    });
  }
}
