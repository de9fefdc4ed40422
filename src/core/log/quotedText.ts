/** JSON inside JSON doubles the backslashes before a quote; this takes such levels off until the quote stands bare. */
function isClosing(backslashes: number, openedWith: number): boolean {
  let count = backslashes;
  for (let level = openedWith; level > 0 && count % 2 === 1; level >>= 1) count >>= 1;
  return count % 2 === 0;
}

/** Where the text ends that `opening` began: a quote with its backslashes, or as an address spells it; the end of all when it was cut off. */
export function endOfQuoted(text: string, from: number, opening: string): number {
  if (opening === '%22') {
    const at = text.indexOf(opening, from);
    return at < 0 ? text.length : at;
  }
  const level = opening.length - 1;
  const quote = opening.slice(-1);
  for (let at = text.indexOf(quote, from); at >= 0; at = text.indexOf(quote, at + 1)) {
    let backslashes = 0;
    while (at - backslashes > from && text[at - backslashes - 1] === '\\') backslashes += 1;
    if (isClosing(backslashes, level)) return at - Math.min(backslashes, level);
  }
  return text.length;
}

/** Where the record or list ends that begins here. */
export function endOfGroup(text: string, from: number, quote: string): number {
  let depth = 0;
  for (let at = from; at < text.length; at += 1) {
    const character = text[at] as string;
    if ('{['.includes(character)) depth += 1;
    else if ('}]'.includes(character)) depth -= 1;
    else if (character === '"') at = endOfQuoted(text, at + 1, quote) + quote.length - 1;
    if (depth === 0) return at + 1;
  }
  return text.length;
}
