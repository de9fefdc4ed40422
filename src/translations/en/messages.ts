/**
 * Holds the English title for messages as a literal type.
 */
export const messages = {
  title: 'Messages',
} as const;
