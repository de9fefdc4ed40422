/** Marks that nobody sees: a line runs from the right, and a part of it keeps the order of its own. */
const FROM_RIGHT = '\u200f';
const [PART, PART_END] = ['\u2068', '\u2069'];

const RIGHT_TO_LEFT = /[\u0591-\u07ff\ufb1d-\ufdfd\ufe70-\ufefc]/;

export const isRightToLeft = (text: string): boolean => RIGHT_TO_LEFT.test(text);

/** A name or sum between words of the other direction: "7.00 €" would be torn apart. */
export const asPart = (text: string): string => `${PART}${text}${PART_END}`;

/** A line goes by its first letter, and an Arabic one may begin with "PIN" or a guest's name. */
export const fromRight = (text: string): string => text.replace(/^(?![^\p{L}]*\p{Script=Arabic})/gmu, FROM_RIGHT);

export const beginsFromRight = (text: string): boolean => /^[^\p{L}]*\p{Script=Arabic}/u.test(text);

/** Arabic digits keep their order by themselves. */
const NAME_OR_NUMBER = String.raw`\d\p{No}\p{Script=Latin}\p{Script=Cyrillic}`;

/** Where an Arabic word stands between it and its other half, it belongs to the Arabic text. */
const BRACKET = String.raw`\((?![^()]*\p{Script=Arabic})|(?<!\p{Script=Arabic}[^()]*)\)`;

const BEGINNING = `(?:[-+#]|${BRACKET})*[${NAME_OR_NUMBER}]`;
const REST = String.raw`(?:[^()\p{Script=Arabic}]|${BRACKET})*(?:[${NAME_OR_NUMBER}\p{Sc}%°]|${BRACKET})`;

/** From its first letter or digit to the last, with the signs and brackets around them: "Bar (1)", "-7.00 €". */
const FOREIGN_WORDS = new RegExp(`${BEGINNING}(?:${REST})?`, 'gu');

/** For texts that were put together without marks: whatever isn't Arabic in them keeps its order. */
export const withParts = (text: string): string => (isRightToLeft(text) ? text.replace(FOREIGN_WORDS, asPart) : text);

/** For paper, logs and whoever else counts or searches letters. */
export const withoutMarks = (text: string): string => text.replace(/[\u200f\u2068\u2069]/g, '');
