import { base64ToJSON } from '@/core/utils/encoding';

export type Names = Readonly<Record<string, unknown>>;

const isRecord = (value: unknown): value is Names =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Both alphabets of base64 are in use, with and without the signs at the end. */
function fromBase64(text: string): Names | null {
  if (!/^[\w+/-]+={0,2}$/.test(text)) return null;
  const value = base64ToJSON(text.replaceAll('-', '+').replaceAll('_', '/'));
  return isRecord(value) ? value : null;
}

/** What came as JSON, or packed in base64. */
export function decodeAdyenSDKTransactionResponse<T extends object>(text: string): T | null {
  try {
    const value: unknown = JSON.parse(text);
    if (isRecord(value)) return value as T;
  } catch {
    // Packed, then.
  }
  return fromBase64(text) as T | null;
}

function unescaped(text: string): string {
  const spaced = text.replaceAll('+', ' ');
  try {
    return decodeURIComponent(spaced);
  } catch {
    return spaced;
  }
}

/** Names and values as a web form writes them. */
export const formValues = (text: string): Names =>
  Object.fromEntries(
    text.split('&').flatMap((pair) => {
      const [name, value] = pair.split('=');
      return name && value !== undefined ? [[name, unescaped(value)]] : [];
    }),
  );

/** What a terminal says beside its result. */
export const parseAdditionalResponse = (text = ''): Names => (text ? (fromBase64(text) ?? formValues(text)) : {});

/** The value of a name where it is a text. */
export function textIn(names: Names, name: string): string {
  const value = Object.hasOwn(names, name) ? names[name] : undefined;
  return typeof value === 'string' ? value : '';
}

export function recordIn(names: Names, name: string): Names {
  const value = Object.hasOwn(names, name) ? names[name] : undefined;
  return isRecord(value) ? value : {};
}
