export const fakeEmv = {
  title: 'Title',
} as const;
