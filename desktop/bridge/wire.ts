import { base64ToBytes, bytesToBase64 } from '../../src/core/utils/encoding';

/** Marks of what JSON has no form for. */
const DATE = '#date';
const BYTES = '#bytes';

export interface RequestMessage {
  /** Proves that the bridge's own script sent it. */
  key: string;
  id: string;
  channel: string;
  args: unknown[];
}

export type HostMessage =
  { reply: string; value?: unknown } | { reply: string; failure: string } | { event: string; payload?: unknown };

/** As JSON; dates and bytes arrive as what they were. */
export function toWire(message: RequestMessage | HostMessage): string {
  return JSON.stringify(message, function (this: Record<string, unknown>, name, value) {
    // By the time it gets here, a date has already turned itself into a text.
    const original = this[name];
    if (original instanceof Date) return { [DATE]: original.getTime() };
    if (original instanceof Uint8Array) return { [BYTES]: bytesToBase64(original) };
    return value;
  });
}

export function fromWire<T extends RequestMessage | HostMessage>(text: string): T {
  return JSON.parse(text, (_name, value) => {
    if (typeof value !== 'object' || value === null) return value;
    if (typeof value[DATE] === 'number') return new Date(value[DATE]);
    if (typeof value[BYTES] === 'string') return base64ToBytes(value[BYTES]);
    return value;
  });
}
