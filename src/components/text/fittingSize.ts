/** What a letter of a long bold word takes of its font's size, at most. */
const LETTER = 0.56;
/** Smaller can't be read; what is longer breaks. */
const SMALLEST = 8;

/** The font size at which the longest word of a text fits into a length of CSS, or the usual one where there is room. */
export function fittingSize(text: string, usual: number, room: string): string {
  const longest = Math.max(...text.split(/[\s-]+/).map((word) => word.length));
  return `clamp(${SMALLEST}px, ${room} / ${(longest * LETTER).toFixed(1)}, ${usual}px)`;
}
