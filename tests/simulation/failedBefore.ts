/** Evenings that went wrong once, each for a fault that is mended. */
export const failedBefore: readonly number[] = [4, 8, 39, 43, 62, 93, 181, 321, 329, 451, 532, 1244];
