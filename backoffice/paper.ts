/**
 * Turns the bytes meant for a receipt printer into lines of readable text. The reader walks
 * through the job once, with `at` as its position: text gathers in `line`, and cuts, pulses, codes
 * and pictures become marks on lines of their own. Each command has to take exactly its own
 * parameters, or the rest of them would turn up as text.
 */
const CP437 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜ¢£¥₧ƒáíóúñÑªº¿⌐¬½¼¡«»░▒▓│┤╡╢╖╕╣║╗╝╜╛┐└┴┬├─┼╞╟╚╔╩╦╠═╬╧╨╤╥╙╘╒╓╫╪┘┌█▄▌▐▀αßΓπΣσµτΦΘΩδ∞φε∩≡±≥≤⌠⌡÷≈°∙·√ⁿ²■\u00a0';
/**
 * Pages not listed here, 0 among them, are read through `CP437`.
 */
const CODE_PAGES: Record<number, string> = { 17: 'ibm866', 50: 'windows-1256', 51: 'windows-1257' };

const [LF, ESC, FS, GS] = [0x0a, 0x1b, 0x1c, 0x1d];
const CUT = '- - - 8< - - -';

/** Follows a printer's commands as far as they say what stands on the paper; its fonts and sides are left out. */
class PaperReader {
  private readonly lines: string[] = [];
  private line = '';
  private codePage = 0;
  private code = '';
  private at = 0;

  constructor(private readonly job: Uint8Array) {}

  read(): string[] {
    while (this.at < this.job.length) {
      const byte = this.next();
      if (byte === LF) this.endLine();
      else if (byte === ESC) this.obeyEscape(this.next());
      else if (byte === GS) this.obeyGroup(this.next());
      else if (byte === FS) this.take(3);
      else if (byte >= 0x20) this.line += this.characterOf(byte);
    }
    // A job may end without a line feed; its last line still counts.
    if (this.line) this.endLine();
    return this.lines;
  }

  private take(count: number): Uint8Array {
    // The position may run past the end: the slice then comes out short, `next` gives 0 and `read`
    // stops, so a job that breaks off does no harm.
    this.at += count;
    return this.job.subarray(this.at - count, this.at);
  }

  private next(): number {
    return this.take(1)[0] ?? 0;
  }

  private takeNumber(): number {
    // Low byte first: 0x2C and then 0x01 make 44 + 256 = 300.
    return this.next() + this.next() * 256;
  }

  private endLine(): void {
    this.lines.push(this.line.trimEnd());
    this.line = '';
  }

  /** What isn't text stands on a line of its own. */
  private mark(what: string): void {
    if (this.line) this.endLine();
    this.lines.push(what);
  }

  private obeyEscape(command: number): void {
    if (command === 0x40) this.codePage = 0;
    else if (command === 0x69 || command === 0x6d) this.mark(CUT);
    else if (command === 0x70) {
      // Opens the drawer, or calls the cook.
      this.take(3);
      this.mark('(pulse)');
    } else {
      // Commands not named above are taken to have one parameter byte.
      const value = this.next();
      if (command === 0x74) this.codePage = value;
    }
  }

  private obeyGroup(command: number): void {
    if (command === 0x28) {
      const isCode = this.next() === 0x6b;
      // The length covers all that follows, so kinds not handled here are skipped whole. One
      // command stores the code's text, from the fourth byte on, and a later one prints it.
      const data = this.take(this.takeNumber());
      if (isCode && data[1] === 0x50) this.code = Buffer.from(data.subarray(3)).toString('latin1');
      if (isCode && data[1] === 0x51) this.mark(`QR code [${this.code}]`);
    } else if (command === 0x6b) {
      this.next();
      this.mark(`barcode [${Buffer.from(this.take(this.next()).subarray(2)).toString('latin1')}]`);
    } else if (command === 0x76) {
      this.take(2);
      // The width comes in bytes of eight dots: 48 bytes by 100 rows is marked as 384 x 100, and
      // 4800 bytes are skipped.
      const [width, height] = [8 * this.takeNumber(), this.takeNumber()];
      this.take((width / 8) * height);
      this.mark(`picture [${width} x ${height}]`);
    } else if (command === 0x56) {
      this.take(2);
      this.mark(CUT);
    } else this.next();
  }

  private characterOf(byte: number): string {
    if (byte < 0x80) return String.fromCharCode(byte);
    const page = CODE_PAGES[this.codePage];
    // The table begins at 0x80, so 0x82 is its third character, é.
    return page ? new TextDecoder(page).decode(Uint8Array.of(byte)) : (CP437[byte - 0x80] ?? '');
  }
}

/** What a printer is sent, as people and tests can read it. */
export const paperText = (job: Uint8Array): string => new PaperReader(job).read().join('\n');
