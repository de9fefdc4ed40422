/** Arabic has dots and vowels above and below its letters, which a box as high as the line would cut off. */
export const cutBesideLetters = { overflow: 'clip', overflowClipMargin: '0.2em', minWidth: 0 } as const;

/** One line, which ends in an ellipsis where there is no room for more. */
export const ellipsis = { ...cutBesideLetters, whiteSpace: 'nowrap', textOverflow: 'ellipsis' } as const;
