/** What a letter of a long bold word takes of its font's size, at most. Russian has more wide ones. */
const LETTER = 0.56;
const CYRILLIC_LETTER = 0.64;
/** Smaller can't be read; what is longer breaks. */
const SMALLEST = 8;

/** The font size at which the longest word of a text fits into a length of CSS, or the usual one where there is room. */
export function fittingSize(text: string, usual: number, room: string): string {
  const letter = /\p{Script=Cyrillic}/u.test(text) ? CYRILLIC_LETTER : LETTER;
  const longest = Math.max(...text.split(/[\s-]+/).map((word) => word.length));
  return `clamp(${SMALLEST}px, ${room} / ${(longest * letter).toFixed(1)}, ${usual}px)`;
}
