export const [OPEN, CLOSE] = ['⟦', '⟧'];

/** The same dictionary with each text between marks; the values in it stand outside of them. */
export function markTexts<T extends object>(texts: T): T {
  const marked = Object.entries(texts).map(([name, text]) => [
    name,
    typeof text === 'string' ? `${OPEN}${text.replace(/%\{\w+\}/g, `${CLOSE}$&${OPEN}`)}${CLOSE}` : markTexts(text),
  ]);
  return Object.fromEntries(marked);
}

/** What stands outside the marks, piece by piece. A text that was cut inside its marks is the dictionary's all the same. */
export const outsideMarks = (text: string): string[] =>
  text
    .replace(/^[^⟦]*⟧/, '')
    .split(/⟦[^⟧]*(?:⟧|$)/)
    .flatMap((piece) => piece.split('\n'))
    .map((piece) => piece.trim())
    .filter(Boolean);
