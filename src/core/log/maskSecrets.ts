import { MASK, maskNamed, maskText, tellsNothing } from './maskText';
import { isSecretName } from './secretNames';

type Fields = Record<string, unknown>;
/** What was masked already; one record may stand in several places. */
type Seen = Map<object, unknown>;

function maskField(name: string, value: unknown, seen: Seen): unknown {
  if (!isSecretName(name) || value == null || typeof value === 'boolean') return mask(value, seen);
  if (typeof value === 'object') return MASK;
  return tellsNothing(String(value)) ? value : maskNamed(name, String(value));
}

function maskFields(record: Fields, seen: Seen): Fields {
  let masked = record;
  for (const name of Object.keys(record)) {
    const value = maskField(name, record[name], seen);
    if (value === record[name]) continue;
    if (masked === record) masked = { ...record };
    masked[name] = value;
  }
  return masked;
}

function maskList(list: unknown[], seen: Seen): unknown[] {
  const masked = list.map((item) => mask(item, seen));
  return masked.some((item, at) => item !== list[at]) ? masked : list;
}

function maskObject(value: object, seen: Seen): unknown {
  if (Array.isArray(value)) return maskList(value, seen);
  if (ArrayBuffer.isView(value)) return value;
  // What JSON would show of it: a failed request hands out its headers that way.
  if ('toJSON' in value && typeof value.toJSON === 'function') {
    const shown: unknown = value.toJSON();
    const masked = mask(shown, seen);
    return masked === shown ? value : masked;
  }
  return maskFields(value as Fields, seen);
}

function maskNumber(value: number): unknown {
  const masked = maskText(String(value));
  return masked === String(value) ? value : masked;
}

function mask(value: unknown, seen: Seen): unknown {
  if (typeof value === 'string') return maskText(value);
  if (typeof value === 'number') return value > 1e13 ? maskNumber(value) : value;
  if (typeof value !== 'object' || value === null) return value;
  if (!seen.has(value)) {
    // A record that holds itself can't be shown, and must not be followed for ever.
    seen.set(value, MASK);
    seen.set(value, maskObject(value, seen));
  }
  return seen.get(value);
}

/**
 * What may not stand in any log: passwords, one-time codes, tokens, keys and card numbers, by their names and by their
 * looks, in texts (JSON in them included) and in records. What holds none comes back as it is.
 */
export const maskSecrets = <T>(value: T): T => mask(value, new Map()) as T;
