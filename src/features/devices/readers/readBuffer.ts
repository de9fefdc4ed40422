/** A reader types faster than any person: after such a pause something new begins. */
export const BUFFER_CLEAR_TIMEOUT_MS = 200;

/** In milliseconds from key to key, on average: nobody types a whole number as fast. */
export const SLOWEST_READER = 50;

/** What stands before and after each code, in hex; empty when the reader sends none. */
export interface Affixes {
  prefix: string;
  suffix: string;
}

interface ReadStep {
  /** What still waits for its end. */
  buffer: string;
  /** A whole code, without prefix and suffix. */
  dataHex?: string;
}

/** Takes in one key. */
export function stepReadBuffer(buffer: string, keyHex: string, { prefix, suffix }: Affixes): ReadStep {
  const read = buffer + keyHex;
  if (!read.startsWith(prefix) || !read.endsWith(suffix)) return { buffer: read };
  const rest = read.slice(prefix.length);
  const dataHex = suffix && rest.endsWith(suffix) ? rest.slice(0, -suffix.length) : rest;
  if (dataHex) return { buffer: '', dataHex };
  // A reader may send the same before and after: the first one only begins a code.
  return { buffer: read === prefix ? read : buffer };
}
