/**
 * Names the colour themes; the key default reads 'Light', not 'Default'.
 */
export const themes = {
  default: 'Light',
  dark: 'Dark',
  marigold: 'Marigold',
  pink: 'Pink',
} as const;
