export const messages = {
  title: 'Title',
} as const;
