import type { en } from './en';
import type { general } from './en/general';

type Paths<T, Prefix extends string> = {
  [K in keyof T & string]: T[K] extends string ? `${Prefix}${K}` : Paths<T[K], `${Prefix}${K}.`>;
}[keyof T & string];

type TextAt<T, Path extends string> = Path extends keyof T
  ? T[Path]
  : Path extends `${infer Head}.${infer Rest}`
    ? Head extends keyof T
      ? TextAt<T[Head], Rest>
      : never
    : never;

type Placeholders<Text> = Text extends `${string}%{${infer Name}}${infer Rest}` ? Name | Placeholders<Rest> : never;

/** A text of the dictionary: "labels", its area and its name, joined by dots. */
export type TranslationKey = Paths<typeof en, ''>;

/** The values that a text needs, by the names of its placeholders. */
export type TextValues<K extends TranslationKey> = Record<Placeholders<TextAt<typeof en, K>>, string | number>;

/** The second argument of a lookup: there only when the text has placeholders. */
export type ValuesArgument<K extends TranslationKey> = [Placeholders<TextAt<typeof en, K>>] extends [never]
  ? []
  : [values: TextValues<K>];

/** The keys whose texts stand by themselves, as a component's title or label does. */
export type PlainTranslationKey = {
  [K in TranslationKey]: [Placeholders<TextAt<typeof en, K>>] extends [never] ? K : never;
}[TranslationKey];

type TranslationOf<T> = { [K in keyof T]?: T[K] extends string ? string : TranslationOf<T[K]> };

/** Another language's texts: any part of the English ones, under the same keys. */
export type Dictionary = TranslationOf<typeof en>;

/** The groups of another language, each in a file of its own: `const scale: Translation['scale'] = {…}`. */
export type Translation = NonNullable<Dictionary['labels']>;

type EveryTextOf<T> = { [K in keyof T]: T[K] extends string ? string : EveryTextOf<T[K]> };

/** A language in which nothing is missing: its type names every text that English has and it hasn't. */
export type FinishedDictionary = EveryTextOf<typeof en>;

/**
 * Its groups, so that each file says by itself what it lacks: `const scale: FinishedTranslation['scale'] = {…}`.
 * `general` holds the texts that stand in no group.
 */
export type FinishedTranslation = FinishedDictionary['labels'] & { general: EveryTextOf<typeof general> };
