import { LINE_FEED } from '../tokens';

/** The tokens of one line. */
export const line = (...tokens: string[]): string[] => [...tokens, LINE_FEED];

export const emptyLines = (count: number): string[] => Array<string>(count).fill(LINE_FEED);

/** A printer goes on in the letters, and on the side, of the paper before; a picture begins in tiny ones. */
export const PLAIN: readonly string[] = ['{Font}', '{FLeft}'];

export const block = (name: string, ...tokens: string[]): string[] => [`{${name}}`, ...tokens, `{/${name}}`];

/** As the back office sends its layouts. */
export const byPlace = (tokens: readonly string[]): Record<string, string> =>
  Object.fromEntries(Object.entries(tokens));
