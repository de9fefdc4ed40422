/** Evenings that went wrong once, each for a fault that is mended. */
export const failedBefore: readonly number[] = [
  4, 6, 8, 13, 39, 43, 62, 74, 92, 93, 108, 181, 182, 317, 321, 329, 360, 451, 461, 477, 532, 589, 740, 745, 766, 820,
  849, 880, 909, 1244, 1353,
];
