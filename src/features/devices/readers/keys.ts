import { convertStringToHex } from './hex';

type Key = Pick<KeyboardEvent, 'key' | 'keyCode' | 'code' | 'shiftKey' | 'ctrlKey' | 'altKey' | 'metaKey'>;

const isWithCommand = ({ ctrlKey, altKey, metaKey }: Key): boolean => ctrlKey || altKey || metaKey;
const digitOf = ({ code }: Key): string | undefined => /^Numpad(\d)$/.exec(code)?.[1];

const KEYS_OF_NO_CHARACTER = new Set(['Shift', 'CapsLock']);

/** What a scanner meant, in hex: it types its closing Enter as a carriage return. */
export function getCharacterHex(pressed: Key): string | null {
  const { key, keyCode } = pressed;
  if (key.length === 1) return convertStringToHex(isWithCommand(pressed) ? key.toUpperCase() : key);
  return KEYS_OF_NO_CHARACTER.has(key) || !keyCode ? null : convertStringToHex(String.fromCharCode(keyCode));
}

const KEYS_THAT_SAY_NOTHING = new Set(['', 'CapsLock', 'Clear', 'NumLock', 'Control', 'Alt', 'Meta']);
const inHex = (keyCode: number): string => keyCode.toString(16).toUpperCase().padStart(2, '0');

/**
 * What a card reader pressed, in hex. Its frames are keys that nobody types, so Shift counts as a key of its own (10), and
 * what is typed with it by the place of the key: that is the same on all keyboards, whatever their language.
 */
export function getKeyHex(pressed: Key): string | null {
  const { key, keyCode, shiftKey } = pressed;
  const digit = digitOf(pressed);
  if (digit) return convertStringToHex(digit);
  if (key.length === 1 && !shiftKey) return convertStringToHex(isWithCommand(pressed) ? key.toUpperCase() : key);
  return KEYS_THAT_SAY_NOTHING.has(key) ? null : inHex(keyCode);
}

/**
 * A card as people type it. The reader presses Shift for each capital letter, which stands in its text as a character of
 * its own that nobody sees; cards were saved with it or without it.
 */
export const withoutShift = (card: string): string => card.replaceAll('\u0010', '');

/** A key as the settings of a card reader show it. */
export interface CapturedKey {
  pressedKey: string;
  /** Missing for a key that readers don't use. */
  hex: string | null;
  keyCode: number;
  /** The one character that it types, if any. */
  char: string;
  time: number;
}

const PRINTABLE = /^[ -~]*$/;

export function toCapturedKey(event: Key & Pick<KeyboardEvent, 'timeStamp'>): CapturedKey {
  const { key, keyCode, timeStamp } = event;
  return {
    pressedKey: PRINTABLE.test(key) ? key : JSON.stringify(key).slice(1, -1),
    hex: getKeyHex(event),
    keyCode,
    char: digitOf(event) ?? (key.length === 1 ? key : ''),
    time: timeStamp,
  };
}
