/** The last digits tell the guest which card it was; the others are nobody's business. */
export const maskPan = (pan: string): string => pan.replace(/.(?=.{4})/g, '*');

/** For a record on its way to the disk, and back: some terminals tell the whole number. */
export const withCardMasked = (name: string, value: unknown): unknown =>
  name === 'card' && typeof value === 'string' ? maskPan(value) : value;
