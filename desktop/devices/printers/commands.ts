/** What every receipt printer understands. */
export const INITIALISE = Uint8Array.of(0x1b, 0x40);

/** Lifts the last line above the knife before it cuts. */
export const CUT = Uint8Array.of(0x0a, 0x0a, 0x0a, 0x1d, 0x56, 0x01);
