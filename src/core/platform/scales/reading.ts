/** What became of asking a scale. */
export const ScaleReadStatus = {
  NotReady: 'notReady',
  Timeout: 'timeout',
  Checksum: 'checksum',
  Unstable: 'unstable',
  Overload: 'overload',
  Format: 'format',
  Stale: 'stale',
  Ok: 'ok',
} as const;
export type ScaleReadStatus = (typeof ScaleReadStatus)[keyof typeof ScaleReadStatus];

export type ScaleReadResult =
  | { status: typeof ScaleReadStatus.Ok; weight: number; unit: string }
  /** `raw`: what the scale sent, readable. */
  | { status: Exclude<ScaleReadStatus, 'ok'>; raw?: string };

/** Printable characters as they are, all others as "\x06". */
export const describeBytes = (bytes: Iterable<number>): string =>
  Array.from(bytes, (byte) =>
    byte >= 32 && byte <= 126 ? String.fromCharCode(byte) : `\\x${byte.toString(16).padStart(2, '0')}`,
  ).join('');

export const textOf = (bytes: Iterable<number>): string => String.fromCharCode(...bytes);

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)$/;

/** Nothing for what isn't written as a plain decimal number. */
export const readDecimal = (text: string): number | null => (DECIMAL.test(text.trim()) ? Number(text) : null);
