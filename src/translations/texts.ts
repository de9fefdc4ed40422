import { asPart, fromRight, isRightToLeft } from './direction';

/** What fills a text's placeholders, and the language to say it in when it isn't the screens'. */
export interface Filling {
  locale?: string;
  [name: string]: unknown;
}

type Dictionary = Record<string, object>;

const find = (dictionary: object | undefined, key: string): unknown => {
  let found: unknown = dictionary;
  for (const name of key.split('.')) {
    if (typeof found !== 'object' || found === null || !Object.hasOwn(found, name)) return undefined;
    found = (found as Record<string, unknown>)[name];
  }
  return found;
};

function fill(text: string, filling: Filling): string {
  const isFromRight = isRightToLeft(text);
  return (isFromRight ? fromRight(text) : text).replace(/(%\{(\w+)\})(%?)/g, (_, placeholder, name, percent) => {
    const value = String(filling[name] ?? `[missing "${placeholder}" value]`) + percent;
    return isFromRight || isRightToLeft(value) ? asPart(value) : value;
  });
}

/** The dictionaries that are there, and the language in use. A text that a language lacks is English. */
export class Texts {
  /** Goes up whenever a text may read otherwise. */
  version = 0;
  private readonly listeners = new Set<() => void>();
  private language = 'en';

  constructor(private readonly dictionaries: Dictionary) {}

  get locale(): string {
    return this.language;
  }

  set locale(language: string) {
    if (language === this.language) return;
    this.language = language;
    this.tell();
  }

  store(language: string, dictionary: object): void {
    this.dictionaries[language] = dictionary;
    this.tell();
  }

  onChange(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  t(key: string, filling: Filling = {}): string {
    const { locale = this.language } = filling;
    const text = find(this.dictionaries[locale], key) ?? find(this.dictionaries.en, key);
    return typeof text === 'string' ? fill(text, filling) : `[missing "${locale}.${key}" translation]`;
  }

  private tell(): void {
    this.version += 1;
    for (const listener of this.listeners) listener();
  }
}
