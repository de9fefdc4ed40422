export const themes = {
  default: 'Default',
  dark: 'Dark',
  marigold: 'Marigold',
  pink: 'Pink',
} as const;
