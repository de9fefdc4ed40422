export const info = {
  title: 'Title',
} as const;
