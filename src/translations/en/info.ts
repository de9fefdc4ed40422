/**
 * Holds the English heading for additional info, with its literal type kept by as const.
 */
export const info = {
  title: 'Additional info',
} as const;
