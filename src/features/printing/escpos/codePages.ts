import { PrintCodePage } from '@/core/constants/enums';

/** The byte of each character that a printer has in that code page. */
export type CharTable = ReadonlyMap<string, number>;

const utf8 = new TextEncoder();

/** The bytes of those characters of a code page that the pattern names. */
function charTable(encoding: string, characters: RegExp, extra: Record<string, number> = {}): CharTable {
  const upperHalf = Uint8Array.from({ length: 128 }, (_, index) => 128 + index);
  const entries = [...new TextDecoder(encoding).decode(upperHalf)].map((char, index): [string, number] => [
    char,
    128 + index,
  ]);
  return new Map([...entries.filter(([char]) => characters.test(char)), ...Object.entries(extra)]);
}

const DASH_OF_BOX = 0xc4;
const CYRILLIC = /[А-яЁё]/;

const balticCharTable = charTable('windows-1257', /[À-ÖØ-öø-ž§µ—€]/);
const cyrillicCharTable = charTable('ibm866', CYRILLIC, { '—': DASH_OF_BOX });
const arabicCharTable = charTable('windows-1256', /[\u0621-\u06d2àâçèéêëîïôùûüŒœƒˆµ—]/);

const plainLetters = (letters: Record<string, string>): Record<string, number> =>
  Object.fromEntries(Object.entries(letters).map(([char, plain]) => [char, plain.charCodeAt(0)]));

/** What every printer starts with. Cyrillic letters leave as a printer set to Cyrillic reads them. */
export const cp437CharTable: CharTable = new Map([
  ...charTable('ibm866', CYRILLIC),
  ...Object.entries({ ä: 0x84, Ä: 0x8e, ö: 0x94, Ö: 0x99, ü: 0x81, Ü: 0x9a, õ: 0x93, Õ: 0x93, '—': DASH_OF_BOX }),
  ...Object.entries(plainLetters({ å: 'a', š: 's', Š: 'S', ž: 'z', Ž: 'Z' })),
]);

interface CodePage {
  table: CharTable;
  /** Tells the printer which code page follows. */
  selector: readonly number[];
}

const codePage = (table: CharTable, number: number): CodePage => ({ table, selector: [0x1b, 0x74, number] });

export const codePageDrivers: ReadonlyMap<string, CodePage> = new Map([
  [PrintCodePage.Baltic_WPC1257, codePage(balticCharTable, 0x33)],
  [PrintCodePage.Cyrillic_PC866, codePage(cyrillicCharTable, 0x11)],
  [PrintCodePage.Arabic_WPC1256B, codePage(arabicCharTable, 0x32)],
  [PrintCodePage.Arabic_WPC1256, codePage(arabicCharTable, 0x32)],
  [PrintCodePage.cp437, codePage(cp437CharTable, 0x00)],
]);

export const utf8Converter = (text: string | null | undefined): Uint8Array => utf8.encode(text ?? '');

/** The first of each stands for those behind it, which don't fall apart into a plain letter and its mark. */
const LIKE_EACH_OTHER = 'aæ AÆ dđð DĐÐ iı lł LŁ£ oøœ OØŒ sß x× E€ Y¥ \'‘’ "“”„«» -‐‑–—− .… *•·'
  .split(' ')
  .concat(' \u00a0\u202f');

const plainLetterOf = new Map(
  LIKE_EACH_OTHER.flatMap(([plain = '', ...others]) => others.map((char): [string, string] => [char, plain])),
);

/** What stands for a character that the printer lacks: one for one, as the columns have been counted by now. */
function plainBytes(char: string): number[] {
  const plain = (plainLetterOf.get(char) ?? char.normalize('NFD')).charCodeAt(0);
  return Array.from(char.split(''), () => (plain < 0x80 ? plain : 0x3f));
}

/** `isKnown`: the printer has been told which code page follows. Else it may understand what goes out in UTF-8. */
export const convertTextToCodePage = (
  text: string | null | undefined,
  table: CharTable = cp437CharTable,
  isKnown = false,
): number[] =>
  [...(text ?? '')].flatMap((char) => table.get(char) ?? (isKnown ? plainBytes(char) : [...utf8Converter(char)]));
