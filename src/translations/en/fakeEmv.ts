/**
 * Holds a single English text, the title for a card.
 */
export const fakeEmv = {
  title: 'Card',
} as const;
