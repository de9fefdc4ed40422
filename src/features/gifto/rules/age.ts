import type { GiftoAttempt } from '../types';

const UNCONFIRMED_KEEP_MS = 86_400_000;

/** Nobody will settle it any more. */
export const isForgotten = ({ sentAt }: GiftoAttempt, now = Date.now()): boolean => now - sentAt >= UNCONFIRMED_KEEP_MS;
