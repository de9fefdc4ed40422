import { fieldInUse } from './fieldInUse';
import { getCharacterHex, getKeyHex } from './keys';
import { SLOWEST_READER } from './readBuffer';

/** By these a person gets from button to button, pressing some, and then one with Enter. No code is made of them alone. */
const WAYS_TO_A_BUTTON = new Set(['Tab', 'Shift', ' ', 'ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight']);

/** However quick the fingers: among four digits and an Enter there is a pause that no reader makes. */
const MORE_THAN_FINGERS = 5;

/** Keys that came without a pause. */
export const newRun = (startedAt: number) => ({
  startedAt,
  /** A key that is held down counts once: no reader does that. */
  count: 0,
  /** The milliseconds between two, on average. */
  pace: 0,
  /** How many of the last characters have come one upon the other. */
  swift: 0,
  /** So many have that no person can have typed them, though the reader may have stopped for a moment since. */
  isReaders: false,
  /** All in hex, as a card reader's prefix is written, also those that the reader doesn't mean. */
  keys: '',
  /** What a scanner would mean by them. */
  characters: '',
  isCode: false,
  into: fieldInUse(),
});

export type KeyRun = ReturnType<typeof newRun>;

/** Others come as fast from an on-screen keyboard, which doesn't say that somebody holds them down to clear a field. */
const isCharacter = ({ key }: KeyboardEvent): boolean => key.length === 1 || key === 'Enter';

/** `pause`: the milliseconds since the key before it. */
export function addKey(run: KeyRun, event: KeyboardEvent, pause: number): void {
  if (!event.repeat) run.count += 1;
  if (!event.repeat && isCharacter(event)) run.swift = pause <= SLOWEST_READER ? run.swift + 1 : 1;
  run.pace = (event.timeStamp - run.startedAt) / Math.max(run.count - 1, 1);
  run.keys += getKeyHex(event) ?? '';
  run.characters += getCharacterHex(event) ?? '';
  // A code may begin with Tab, and go into the next field.
  if (run.into?.field !== document.activeElement) run.into = fieldInUse();
  run.isCode ||= !WAYS_TO_A_BUTTON.has(event.key);
  run.isReaders ||= run.swift >= MORE_THAN_FINGERS;
}
