/** A text of the line at hand, which may still move for those behind it. */
export interface LaidText {
  x: number;
  y: number;
  /** How far it reaches from there. */
  toLeft: number;
  toRight: number;
  lineHeight: number;
  isInColumn: boolean;
}

/**
 * The columns in front of a text move out of its way, as far as they can. A name that stands in no column can't: then
 * this gives all that is behind it, which needs a line of its own.
 */
export function makeRoom(text: LaidText, inFront: readonly LaidText[], blank: number): LaidText[] {
  const behind = [text];
  let next = text;
  for (const each of inFront.toReversed()) {
    const missing = each.x + each.toRight + blank - (next.x - next.toLeft);
    if (missing <= 0) return [];
    if (!each.isInColumn || each.x - each.toLeft < missing) return behind;
    each.x -= missing;
    behind.unshift(each);
    next = each;
  }
  return [];
}
