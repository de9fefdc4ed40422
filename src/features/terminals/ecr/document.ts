import { XMLBuilder, XMLParser } from 'fast-xml-parser';

/** Its elements by their names, in the order in which they are written. */
export interface Fields {
  readonly [element: string]: string | number | Fields;
}

const builder = new XMLBuilder({ ignoreAttributes: false });
const parser = new XMLParser({ parseTagValue: false, trimValues: false, htmlEntities: true });

export const buildDocument = (version: string, request: Fields): string =>
  builder.build({
    '?xml': { '@_version': '1.0', '@_encoding': 'UTF-8' },
    PosXML: { '@_version': version, ...request },
  });

/** The first element of that name, wherever it stands. */
function find(element: unknown, name: string): unknown {
  if (typeof element !== 'object' || element === null) return undefined;
  if (!Array.isArray(element) && Object.hasOwn(element, name)) {
    const found = (element as Record<string, unknown>)[name];
    return Array.isArray(found) ? found[0] : found;
  }
  for (const child of Object.values(element)) {
    const found = find(child, name);
    if (found !== undefined) return found;
  }
  return undefined;
}

/** What the terminal has answered. */
export interface TerminalDocument {
  has: (element: string) => boolean;
  /** Empty without such an element. */
  text: (element: string) => string;
  /** Missing when it is no number. */
  number: (element: string) => number | undefined;
}

export function readDocument(text: string): TerminalDocument {
  const parsed: unknown = parser.parse(text);
  const textOf = (element: string): string => {
    const found = find(parsed, element);
    return typeof found === 'string' ? found : '';
  };
  return {
    has: (element) => find(parsed, element) !== undefined,
    text: textOf,
    number(element) {
      const found = textOf(element).trim();
      const value = Number(found);
      return found === '' || Number.isNaN(value) ? undefined : value;
    },
  };
}
