/** The bits of a printer's font. */
export const FONT = { small: 0x01, bold: 0x08, high: 0x10, wide: 0x20, underlined: 0x80 } as const;

/** A piece of a line in one font. */
export interface PrintedText {
  text: string;
  font: number;
}

export interface PrintedLine {
  texts: PrintedText[];
  align: 'left' | 'center' | 'right';
  /** What isn't text: a code, a cut, the pulse that opens the drawer or calls the cook. */
  mark?: { kind: 'qr' | 'barcode' | 'cut' | 'pulse'; data?: string };
}

const CP437 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜ¢£¥₧ƒáíóúñÑªº¿⌐¬½¼¡«»░▒▓│┤╡╢╖╕╣║╗╝╜╛┐└┴┬├─┼╞╟╚╔╩╦╠═╬╧╨╤╥╙╘╒╓╫╪┘┌█▄▌▐▀αßΓπΣσµτΦΘΩδ∞φε∩≡±≥≤⌠⌡÷≈°∙·√ⁿ²■\u00a0';
const CODE_PAGES: Record<number, string> = { 17: 'ibm866', 50: 'windows-1256', 51: 'windows-1257' };

const [LF, ESC, FS, GS] = [0x0a, 0x1b, 0x1c, 0x1d];
const SIDES = ['left', 'center', 'right'] as const;

type Mark = NonNullable<PrintedLine['mark']>;

class PaperReader {
  readonly lines: PrintedLine[] = [];
  private texts: PrintedText[] = [];
  private align: PrintedLine['align'] = 'left';
  private font = 0;
  private codePage = 0;
  private code = '';
  private at = 0;

  constructor(private readonly job: Uint8Array) {}

  read(): PrintedLine[] {
    while (this.at < this.job.length) {
      const byte = this.next();
      if (byte === LF) this.endLine();
      else if (byte === ESC) this.obeyEscape(this.next());
      else if (byte === GS) this.obeyGroup(this.next());
      else if (byte === FS) this.take(3);
      else if (byte >= 0x20) this.print(byte);
    }
    if (this.texts.length > 0) this.endLine();
    return this.lines;
  }

  private take(count: number): Uint8Array {
    this.at += count;
    return this.job.subarray(this.at - count, this.at);
  }

  private next(): number {
    return this.take(1)[0] ?? 0;
  }

  private endLine(mark?: Mark): void {
    if (mark && this.texts.length > 0) this.endLine();
    this.lines.push({ texts: this.texts, align: this.align, mark });
    this.texts = [];
  }

  private obeyEscape(command: number): void {
    if (command === 0x40) [this.font, this.codePage, this.align] = [0, 0, 'left'];
    else if (command === 0x69 || command === 0x6d) this.endLine({ kind: 'cut' });
    else if (command === 0x70) {
      this.take(3);
      this.endLine({ kind: 'pulse' });
    } else {
      const value = this.next();
      if (command === 0x21) this.font = value;
      if (command === 0x61) this.align = SIDES[value & 3] ?? 'left';
      if (command === 0x74) this.codePage = value;
    }
  }

  private obeyGroup(command: number): void {
    if (command === 0x28) {
      const isCode = this.next() === 0x6b;
      const data = this.take(this.next() + this.next() * 256);
      if (isCode && data[1] === 0x50) this.code = Buffer.from(data.subarray(3)).toString('latin1');
      if (isCode && data[1] === 0x51) this.endLine({ kind: 'qr', data: this.code });
    } else if (command === 0x6b) {
      this.next();
      this.endLine({ kind: 'barcode', data: Buffer.from(this.take(this.next()).subarray(2)).toString('latin1') });
    } else if (command === 0x56) {
      this.take(2);
      this.endLine({ kind: 'cut' });
    } else this.next();
  }

  private print(byte: number): void {
    const page = CODE_PAGES[this.codePage];
    const upper = page ? new TextDecoder(page).decode(Uint8Array.of(byte)) : (CP437[byte - 0x80] ?? '');
    const text = byte < 0x80 ? String.fromCharCode(byte) : upper;
    const last = this.texts.at(-1);
    if (last?.font === this.font) last.text += text;
    else this.texts.push({ text, font: this.font });
  }
}

/** Reads what a printer is sent as it would print it, so that people and tests can look at the paper. */
export const readPaper = (job: Uint8Array): PrintedLine[] => new PaperReader(job).read();

const MARKS = { qr: 'QR code', barcode: 'barcode', cut: '- - - 8< - - -', pulse: '(pulse)' };

/** The paper as plain text, without its fonts. */
export const paperText = (job: Uint8Array): string =>
  readPaper(job)
    .map(({ texts, mark }) => {
      if (mark) return `${MARKS[mark.kind]}${mark.data === undefined ? '' : ` [${mark.data}]`}`;
      return texts
        .map(({ text }) => text)
        .join('')
        .trimEnd();
    })
    .join('\n');
