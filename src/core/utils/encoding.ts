/**
 * Carries bytes and JSON over into base64 and back. `atob` and `btoa` work on strings with one
 * character per byte, so JSON passes through UTF-8 bytes on its way.
 */
const utf8 = new TextDecoder();

export const base64ToBytes = (text: string): Uint8Array =>
  Uint8Array.from(atob(text), (character) => character.charCodeAt(0));

export function bytesToBase64(bytes: Uint8Array): string {
  let binary = '';
  // String.fromCharCode takes its characters as arguments, and a call holds only so many.
  for (let at = 0; at < bytes.length; at += 0x8000) binary += String.fromCharCode(...bytes.subarray(at, at + 0x8000));
  return btoa(binary);
}

export function isValidJSON(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch (error) {
    console.trace(`Not JSON: "${text}": ${error}`);
    return false;
  }
}

/**
 * Encoded to UTF-8 first, because `btoa` throws on characters above 255.
 */
export const JSONToBase64 = (value: unknown): string => bytesToBase64(new TextEncoder().encode(JSON.stringify(value)));

/**
 * Null stands for a failed decoding as well as for an encoded JSON null.
 */
export function base64ToJSON<T = unknown>(text: string): T | null {
  try {
    return JSON.parse(utf8.decode(base64ToBytes(text))) as T;
  } catch {
    console.log('String is not base64 encoded JSON');
    return null;
  }
}

/**
 * Bytes that are not valid UTF-8 become replacement characters instead of throwing.
 */
export const bufferToString = (bytes: Uint8Array): string => utf8.decode(bytes);
