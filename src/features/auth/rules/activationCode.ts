/** A code as it is typed: three groups of up to four digits. */
export type ActivationSegments = readonly string[];

const SEGMENT_LENGTH = 4;
export const EMPTY_ACTIVATION_SEGMENTS: ActivationSegments = ['', '', ''];

const LAST = EMPTY_ACTIVATION_SEGMENTS.length - 1;
/** Also in the middle of a letter or an address, but never a part of a longer number. */
const WHOLE_CODE = /(?<!\d)(\d{4})[\s-]{0,3}(\d{4})[\s-]{0,3}(\d{4})(?!\d)/;

const isFull = (segment: string | undefined): boolean => segment?.length === SEGMENT_LENGTH;

export const isActivationCodeComplete = (segments: ActivationSegments): boolean => segments.every(isFull);

/** As it stands in the back office and on paper. */
export const formatActivationCode = (segments: ActivationSegments): string => segments.join('-');

export function parseActivationCode(text: string): ActivationSegments | null {
  const found = WHOLE_CODE.exec(text);
  return found ? found.slice(1) : null;
}

export interface TypedCode {
  segments: ActivationSegments;
  /** The box that the next digit goes into. */
  focus: number;
}

/** What box `index` turns into when its text becomes `text`: digits that it can't hold go on to the boxes after it. */
export function typeIntoSegment(segments: ActivationSegments, index: number, text: string): TypedCode {
  const digits = text.replace(/\D/g, '');
  const whole = parseActivationCode(digits);
  if (whole) return { segments: whole, focus: LAST };
  const isSpilling = digits.length > SEGMENT_LENGTH;
  const next = segments.map((held, box) => {
    const start = (box - index) * SEGMENT_LENGTH;
    const isReached = box === index || (isSpilling && start > 0 && start < digits.length);
    return isReached ? digits.slice(start, start + SEGMENT_LENGTH) : held;
  });
  const unfilled = next.findIndex((segment, box) => box >= index && !isFull(segment));
  if (isSpilling) return { segments: next, focus: unfilled < 0 ? LAST : unfilled };
  return { segments: next, focus: isFull(next[index]) ? Math.min(index + 1, LAST) : index };
}

/** Backspace in an empty box takes the last digit of the one before it. */
export function eraseBefore(segments: ActivationSegments, index: number): TypedCode | null {
  if (index === 0 || segments[index]) return null;
  return { segments: segments.map((held, box) => (box === index - 1 ? held.slice(0, -1) : held)), focus: index - 1 };
}
