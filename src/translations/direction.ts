/** Marks that nobody sees: a line runs from the right, and a part of it keeps the order of its own. */
const FROM_RIGHT = '\u200f';
const [PART, PART_END] = ['\u2068', '\u2069'];

const RIGHT_TO_LEFT = /[\u0591-\u07ff\ufb1d-\ufdfd\ufe70-\ufefc]/;

export const isRightToLeft = (text: string): boolean => RIGHT_TO_LEFT.test(text);

/** A name or sum between words of the other direction: "7.00 €" would be torn apart. */
export const asPart = (text: string): string => `${PART}${text}${PART_END}`;

/** A line goes by its first letter, and an Arabic one may begin with "PIN" or a guest's name. */
export const fromRight = (text: string): string => text.replace(/^(?![^\p{L}]*\p{Script=Arabic})/gmu, FROM_RIGHT);

/** For paper, logs and whoever else counts or searches letters. */
export const withoutMarks = (text: string): string => text.replace(/[\u200f\u2068\u2069]/g, '');
