export const permissions = {
  openSettings: 'Open settings',
  localNetwork: {
    title: 'Title',
    message: 'Message',
    openSettings: 'Open settings',
  },
  bluetooth: {
    title: 'Title',
    message: 'Message',
    openSettings: 'Open settings',
  },
} as const;
