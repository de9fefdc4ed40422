import type { UnconfirmedTransfer } from '../types';

const DAY = 86_400_000;

/** Nobody will settle it any more when the next room is charged. */
export const isForgotten = ({ sentAt }: UnconfirmedTransfer, now: number): boolean => now - sentAt >= DAY;
