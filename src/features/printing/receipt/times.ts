import dayjs from 'dayjs';
import type { Keywords } from '../layout/keywords';
import type { Token } from '../layout/tokens';

export const RECEIPT_TIME = 'DD.MM.YYYY HH:mm:ss';
export const SHORT_TIME = 'DD.MM.YY HH:mm';

const PATTERN = /^\{nowFormat\((.*)\)\}$/;

/** A layout may ask for the time in a form of its own: "{nowFormat(HH:mm)}". */
export function timeKeywords(tokens: readonly string[]): Keywords {
  const now = dayjs();
  return Object.fromEntries(
    tokens.flatMap((token) => {
      const pattern = PATTERN.exec(token)?.[1];
      return pattern === undefined ? [] : [[token as Token, now.format(pattern)]];
    }),
  );
}
