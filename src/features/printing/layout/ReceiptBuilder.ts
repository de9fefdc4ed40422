/*
 * Turns a layout's tokens into the list of texts and commands for a printer. `build` starts a pass
 * over the whole layout; plain tokens go to a `ReceiptLineBuilder`, while a block starts a further
 * pass for each set of values that `blockSources` gives for it, so blocks can be nested. All
 * passes append to the same `output`, which is never emptied: use an instance for one `build`.
 */
import type { BlockContext } from './blocks';
import { blockSources } from './blocks';
import type { Block } from './blockTags';
import { splitBlocks } from './blockTags';
import type { KeywordMap, Keywords, RowKeywords } from './keywords';
import { ReceiptLineBuilder } from './ReceiptLineBuilder';
import { symbolBlocks } from './symbolBlocks';
import type { DriverTable, OutputList } from './tokens';
import { BEEP, LINE_FEED } from './tokens';

const SUM_HEADING = '{sumMealCourse}';

/** A course's heading stands on a line of its own. */
function withHeadingLine(tokens: readonly string[], keywords: Keywords): readonly string[] {
  // Only the first product of a course has a heading value; for the others the line feed would
  // leave an empty line.
  const at = keywords[SUM_HEADING] ? tokens.indexOf(SUM_HEADING) : -1;
  return at < 0 ? tokens : tokens.toSpliced(at + 1, 0, LINE_FEED);
}

/** Expands one layout with the values of one bill, ticket or report. */
export class ReceiptBuilder {
  private readonly output: OutputList = [];
  private readonly outer: Keywords;

  constructor(
    private readonly layout: readonly string[],
    private readonly rows: readonly RowKeywords[],
    private readonly map: KeywordMap,
    private readonly driver: DriverTable,
    private readonly keepWidthTokens = false,
  ) {
    this.outer = Object.fromEntries(Object.entries(map).filter(([key]) => key.startsWith('{') && key.endsWith('}')));
  }

  build(): OutputList {
    this.pass(this.layout, this.outer, null);
    return this.output;
  }

  private pass(tokens: readonly string[], keywords: Keywords, enclosing: Keywords | null): void {
    const line = new ReceiptLineBuilder(keywords, this.driver);
    const close = (): void => void this.output.push(...line.build());
    // Inside of blocks it sounds whatever the map says.
    const isSilent = !enclosing && !this.map.beepEnabled;
    for (const part of splitBlocks(tokens)) {
      if (typeof part === 'string') {
        const isMeant = part !== BEEP || !isSilent;
        if (isMeant && line.addCommand(part, false, this.keepWidthTokens)) close();
      } else {
        // What stands before the block has to be in `output` before the block's own passes append
        // to it.
        close();
        this.buildBlock(part, enclosing);
      }
    }
    if (line.isUnfinished) close();
  }

  private buildBlock({ name, tokens }: Block, enclosing: Keywords | null): void {
    if (name === 'qr' || name === 'qrJSON' || name === 'customBarcode128') {
      this.output.push(...symbolBlocks[name](tokens, this.outer));
      return;
    }
    const context: BlockContext = { map: this.map, rows: this.rows, outer: this.outer, enclosing };
    for (const keywords of blockSources[name](context)) {
      // The values are passed on as `enclosing` too, so that a `rowChangeBlock` inside of `ROWS`
      // can look at its row.
      this.pass(name === 'sumROWS' ? withHeadingLine(tokens, keywords) : tokens, keywords, keywords);
    }
  }
}
